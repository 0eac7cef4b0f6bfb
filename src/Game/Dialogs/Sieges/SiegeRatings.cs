using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The two lists of a besieged place: the guilds that fight there, and the members of the player's own.</summary>
public enum SiegeRatingTab { Global = 0, Guild = 1 }

/// <summary>A guild or a member with the damage done at a besieged place.</summary>
public sealed class SiegeRatingInfo(JsonObject told)
{
    public readonly long Damage = (long)told.GetDouble("damage");
    public readonly string GuildId = told.Get<string>("guild_id") ?? "", PlayerId = told.Get<string>("user_id") ?? "";
    public readonly string Name = told.Get<string>("guild_name") is { } guild ? Helper.GetGuildName(guild) : told.Get<string>("name") ?? "";
    public readonly string? GuildAvatar = told.Get<string>("guild_avatar");
    public readonly string? AvatarId = told.Get<string>("avatar_skin_id") is { Length: > 0 } skin ? skin : told.Get<string>("avatar");

    /// <summary>The rating in the Arena; -1 without one.</summary>
    public readonly int Rating = told.GetInt("rating", -1);

    public bool IsGuild => GuildId.Length > 0;

    /// <summary>The most damage first; of equal ones always in the same order.</summary>
    public static List<SiegeRatingInfo> Read(JsonObject reply)
    {
        List<SiegeRatingInfo> rows = [];
        reply.ReadEach("rating", told => rows.Add(new SiegeRatingInfo(told)));
        return [.. rows.OrderByDescending(static row => row.Damage).ThenBy(static row => row.IsGuild ? row.GuildId : row.PlayerId, StringComparer.Ordinal)];
    }
}

/// <summary>Fetches the lists of one place for a dialog, and keeps them until it closes.</summary>
sealed class SiegeRatings(BaseDialog dialog)
{
    readonly Dictionary<SiegeRatingTab, List<SiegeRatingInfo>> m_Lists = [];

    public List<SiegeRatingInfo>? this[SiegeRatingTab tab] => m_Lists.GetValueOrDefault(tab);

    public void Forget() => m_Lists.Clear();

    /// <summary>Called after new damage: drops the cached lists of the other tabs, whose order is outdated now.</summary>
    public void ForgetAllBut(SiegeRatingTab shown)
    {
        foreach (SiegeRatingTab tab in Enum.GetValues<SiegeRatingTab>())
            if (tab != shown) m_Lists.Remove(tab);
    }

    /// <param name="there">runs when the list can be shown</param>
    public void Fetch(string episodeId, SiegeRatingTab tab, Action there)
    {
        dialog.Waiting.Hold();
        GameRequest.SiegeGetRatings(episodeId, tab == SiegeRatingTab.Global, reply =>
        {
            dialog.Waiting.End();
            m_Lists[tab] = SiegeRatingInfo.Read(reply);
            there();
        }, error => SiegeErrors.Leave(error, dialog));
    }
}

/// <summary>Errors after which a dialog about sieges has nothing left to show, because the guild or the siege is gone.</summary>
static class SiegeErrors
{
    /// <returns>whether the error was handled</returns>
    public static bool Leave(Error error, BaseDialog dialog)
    {
        bool isGuildGone = SiegeKind.IsGuildGone(error);
        if (!isGuildGone && !SiegeKind.IsSiegeGone(error)) return false;
        dialog.Waiting.End();
        if (isGuildGone) Helper.ClearGuildWithAlert();
        else Navigator.Current.Toast(SiegeKind.ExplainRefusal(error)!);
        dialog.Hide();
        return true;
    }
}
