namespace Tyrmoria.Client;

/// <summary>What others see of the player.</summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnNameChange;
    public static event Action? OnAvatarChange;
    public static event Action? OnDonaterTitleUpdated;

    string? m_Avatar, m_TitleId;
    HashSet<string> m_Titles = [];

    public string? PlayerName { get; private set; }

    /// <summary>How often the name was changed; each change has a price of its own.</summary>
    public int PlayerNameRenameStep { get; private set; }

    /// <summary>Avatars that the player may choose, beside those of all present and former heroes.</summary>
    public HashSet<string> OpenedAvatars { get; private set; } = [];

    /// <summary>The name costs something and may be refused, so it changes only with the server's reply.</summary>
    public void AskForName(string name, Action? done, OnError? failed) => GameRequest.ChangePlayerName(name, _ =>
    {
        TrySpendGems(GameData.Instance.PlayerData.GetRenamePrice(PlayerNameRenameStep));
        PlayerNameRename(name);
        done?.Invoke();
    }, failed!);

    public void PlayerNameRename(string text)
    {
        if (text == PlayerName) return;
        PlayerName = text;
        PlayerNameRenameStep++;
        OnNameChange.RaiseSafely();
    }

    /// <summary>Empty for a player without a title.</summary>
    public string GetDonaterTitleName() => TitlesDataStorage.Instance.GetById(m_TitleId) is { } title ? Localization.Get(title.Name) : "";

    public bool HasTitles => m_Titles.Count > 0;

    /// <summary>Puts on the next title; after the last one comes none. Changes at once, and tells the server.</summary>
    public void WearNextTitle()
    {
        string?[] titles = [null, .. TitlesDataStorage.Instance.Records.Select(static title => title.Id).Where(m_Titles.Contains)];
        m_TitleId = titles[(Array.IndexOf(titles, m_TitleId) + 1) % titles.Length];
        OnDonaterTitleUpdated.RaiseSafely();
        GameRequest.ChangePlayerTitle(m_TitleId ?? "");
    }

    /// <summary>
    /// Some letters and codes bring a title. Everybody reads it before the player's name, so it isn't put on automatically, but chosen on the player's page.
    /// </summary>
    internal void TakeTitles(JsonObject reply)
    {
        if (!reply.ContainsKey("titles")) return;
        foreach (string id in reply.Texts("titles"))
            if (m_Titles.Add(id) && TitlesDataStorage.Instance.GetById(id) is { } title)
                Navigator.Current.Toast(Localization.Format("player_new_title", Localization.Get(title.Name)));
        OnDonaterTitleUpdated.RaiseSafely();
    }

    public string? GetPlayerAvatarId() => m_Avatar;

    public void SetAvatarId(string avatarId)
    {
        if (avatarId == m_Avatar) return;
        m_Avatar = avatarId;
        OnAvatarChange.RaiseSafely();
    }

    /// <summary>Changes at once, and tells the server.</summary>
    public void ChooseAvatar(string avatarId)
    {
        if (avatarId == m_Avatar) return;
        SetAvatarId(avatarId);
        GameRequest.ChangePlayerAvatar(avatarId);
    }

    public void TryAddNewAvatar(string id)
    {
        if (OpenedAvatars.Add(id)) UINotificationsManager.Instance.AddNewAvatarNotification(id);
    }

    void ReadName(JsonObject profile)
    {
        m_Avatar = profile.Get<string>("avatar_id");
        OpenedAvatars = [.. profile.Texts("avatars")];
        PlayerName = profile.Get<string>("player_name");
        m_TitleId = profile.Get<string>("title_id");
        // Older servers remember only the title that the player wears.
        m_Titles = profile.ContainsKey("titles") ? [.. profile.Texts("titles")] : [];
        if (m_TitleId is not null) m_Titles.Add(m_TitleId);
        PlayerNameRenameStep = profile.GetInt("rename_step", 0);
    }
}
