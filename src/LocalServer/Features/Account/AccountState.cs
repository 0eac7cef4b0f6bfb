using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>What other players see of the player, and the account's level.</summary>
[StoredAs("account")]
public sealed class AccountState : PlayerPart, IShownInLists
{
    public string Name { get; set; } = "";
    public int RenameStep { get; set; }
    public string AvatarId { get; set; } = "";
    public HashSet<string> Avatars { get; init; } = [];

    /// <summary>The title that is shown before the player's name; most players have none.</summary>
    public string? TitleId { get; set; }

    /// <summary>All titles that the player was ever given, and may wear.</summary>
    public HashSet<string> Titles { get; init; } = [];

    public int Level { get; set; } = 1;
    public int Experience { get; set; }
    public double HeroesPower { get; set; }

    internal override void Begin(PlayerState player, DateTime now)
    {
        Name = $"Keeper {player.SupportId}";
        AvatarId = NewPlayer.Start.Heroes[0].Unit;
        Avatars.UnionWith(NewPlayer.Start.Heroes.Select(static hero => hero.Unit));
    }

    void IShownInLists.Show(People people, string player) => people.ShowAccount(player, Name, AvatarId, Level, HeroesPower, TitleId ?? "");

    /// <summary>Adds new titles. The player chooses whether to wear one, and which.</summary>
    internal void TakeTitles(IEnumerable<string> titles, JsonObject reply)
    {
        string[] gained = [.. titles.Where(title => title != TitleId && Titles.Add(title))];
        if (gained.Length > 0) reply["titles"] = Wire.Texts(gained);
    }

    /// <param name="title">empty for none</param>
    internal void Wear(string title)
    {
        // Older accounts have stored only the title that is worn.
        if (TitleId is not null) Titles.Add(TitleId);
        if (title.Length > 0 && !Titles.Contains(title)) throw RefusedException.OutOfStep("nobody has given the player this title");
        TitleId = title.Length > 0 ? title : null;
    }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["created_at"] = Wire.Time(player.CreatedAt);
        profile["user_id"] = player.Id;
        profile["support_id"] = player.SupportId.ToString(CultureInfo.InvariantCulture);
        profile["avatar_id"] = AvatarId;
        profile["avatars"] = Wire.Texts(Avatars);
        profile["player_name"] = Name;
        profile["title_id"] = TitleId;
        profile["titles"] = Wire.Texts(Titles);
        profile["rename_step"] = RenameStep;
        profile["level"] = Level;
        profile["xp"] = Experience;
    }
}

partial class PlayerState { public AccountState Account => Part<AccountState>(); }
