namespace Tyrmoria.Game;

/// <summary>Guilds that suit the player, or those that a search by name has found.</summary>
public sealed class GuildChooseDialog : GuildDialog
{
    [FromLayout] TextField m_SearchInput = null!;
    [FromLayout] RecyclingList m_Scroll = null!;
    [FromLayout] Widget m_NothingFound = null!;

    /// <summary>The recommended guilds as they were loaded last; a reset of the search shows them again. null until they are loaded.</summary>
    List<GuildInfo>? m_Recomendations;
    bool m_HasSearched;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_SearchInput.Limit = Constants.GuildNameCharactersLimit;
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_SearchInput.Text = "";
        m_Recomendations = null;
        m_HasSearched = false;
        ShowList([]);
        m_NothingFound.SetActive(false);
        if (!Player.IsInGuild() && !Player.IsGuildAvailable())
        {
            TellWhatOpensGuilds();
            return;
        }
        Waiting.Hold(m_Scroll);
        Ask();
    }

    /// <summary>Updates the list: a friend may have founded the guild that the player is waiting for, or a guild may have accepted the player.</summary>
    protected internal override void AskAgain()
    {
        if (m_Recomendations is not null && !m_HasSearched) Ask();
    }

    void Ask() => GuildManager.Instance.HearAnswers(hasJoined =>
    {
        if (!IsShown()) return;
        if (hasJoined) GoToOwnGuild();
        else GameRequest.GuildGetRecommendations(0, reply =>
        {
            Waiting.End();
            // Full guilds are left out. Those with the highest required level come first.
            m_Recomendations =
                [.. GuildManager.ReadGuilds(reply).Where(static guild => !guild.IsFull).OrderBy(static guild => Player.Level - guild.RequiredLevel)];
            if (!m_HasSearched) m_Scroll.StayFor(() => ShowList(m_Recomendations));
        });
    });

    void GoToOwnGuild()
    {
        Waiting.End();
        Hide();
        UIManager.Instance?.GetDialog<GuildViewDialog>()?.ShowPlayerGuild();
    }

    void ShowList(List<GuildInfo> guilds)
    {
        m_NothingFound.SetActive(guilds.Count == 0);
        m_Scroll.Show<GuildListScrollItem, GuildInfo>(guilds, static (row, guild) => row.SetInfo(guild));
    }

    void OnClickSearch()
    {
        string name = m_SearchInput.Text.Trim();
        if (name.Length == 0 || m_Recomendations is null) return;
        m_HasSearched = true;
        m_NothingFound.SetActive(false);
        Waiting.Hold(m_Scroll);
        GameRequest.GuildSearch(name, 0, reply =>
        {
            Waiting.End();
            // The server sorts guilds by their English names, so they are sorted again by the names that are shown here.
            ShowList([.. GuildManager.ReadGuilds(reply).OrderBy(static guild => guild.Name, StringComparer.OrdinalIgnoreCase)]);
        });
    }

    void OnClickReset()
    {
        m_SearchInput.Text = "";
        m_HasSearched = false;
        if (m_Recomendations is not null) ShowList(m_Recomendations);
    }

    void OnClickCreate()
    {
        if (Player.IsInGuild()) Navigator.Tell("guild_cannot_create_guild_hint");
        else if (!Player.IsGuildAvailable()) TellWhatOpensGuilds();
        else UIManager.Instance?.ShowDialog(typeof(GuildCreateDialog));
    }

    void OnClickInfo() => ShowHelp();
}

/// <summary>A guild in the list; a press opens its page.</summary>
public sealed class GuildListScrollItem : ListCell
{
    [FromLayout] Icon m_Emblem = null!;
    [FromLayout] Icon m_Flag = null!;
    [FromLayout] Label m_CountryName = null!;
    [FromLayout] Label m_GuildName = null!;
    [FromLayout] Label m_RequiredLevel = null!;
    [FromLayout] Label m_MembersCount = null!;
    [FromLayout] Label m_PrivacyText = null!;

    string? m_Id;

    public void SetInfo(GuildInfo guild)
    {
        m_Id = guild.Id;
        // Rows are reused. An emblem or a country that this version doesn't know is replaced by the default one; otherwise that of another guild would stay.
        m_Emblem.ShowEmblem(GuildIconsDataStorage.Instance.HasData(guild.AvatarId) ? guild.AvatarId : null);
        m_Flag.ShowCountry(m_CountryName, CountriesDataStorage.Instance.HasData(guild.CountryId) ? guild.CountryId : null);
        m_GuildName.Text = guild.Name ?? "";
        m_RequiredLevel.Text = UIHelper.FormatLongNumber(guild.RequiredLevel);
        m_RequiredLevel.Tone = guild.RequiredLevel > PlayerProfile.Instance.Level ? "red" : null;
        m_MembersCount.Text = $"{guild.MembersCount}/{GameData.Instance.GuildData.MaxMembers}";
        m_PrivacyText.ShowPrivacy(guild.Privacy);
    }

    void OnClickView() => UIManager.Instance?.GetDialog<GuildViewDialog>()?.ShowGuild(m_Id);
}
