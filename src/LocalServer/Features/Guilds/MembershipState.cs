using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>A player's guild, and the requests to join one.</summary>
[StoredAs("membership")]
public sealed class MembershipState : PlayerPart, IShownInLists
{
    public string GuildId { get; set; } = "";

    /// <summary>For each guild that the player has asked to join, when it answers.</summary>
    public Dictionary<string, DateTime> Requests { get; init; } = [];

    /// <summary>Keys that the player got while in no guild. The next guild gets them.</summary>
    public int KeptKeys { get; set; }

    /// <summary>The day on which a neighbour last asked to join the player's guild.</summary>
    public DateTime LastKnock { get; set; }

    /// <summary>The guild and the unanswered requests as the profile shows them. <see cref="CatchUp"/> renews them before each profile.</summary>
    JsonObject? m_Told;
    JsonArray m_ToldRequests = [];

    internal override void BeginAnew(ActionContext context) => BossActions.GiveBack(context);

    internal override void CatchUp(ActionContext context)
    {
        BossDays.CatchUp(context);
        (m_Told, m_ToldRequests) = (null, []);
        if (GuildId.Length == 0 && Requests.Count == 0) return;
        GuildDays.Settle(context);
        m_Told = context.Guild is { } guild
            ? new JsonObject
            {
                ["id"] = guild.Id, ["role"] = guild.Members[context.Player.Id].Role.ToString(), ["name"] = guild.Name, ["avatar"] = guild.EmblemId
            } : null;
        m_ToldRequests = Wire.List(Requests.Keys.Select(context.World.Guilds.All.GetValueOrDefault).OfType<Guild>(),
            static asked => new JsonObject { ["id"] = asked.Id, ["name"] = asked.Name, ["avatar"] = asked.EmblemId });
    }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        if (m_Told is not null) profile["guild"] = m_Told.DeepClone();
        profile["guild_requests"] = m_ToldRequests.DeepClone();
    }

    void IShownInLists.Show(People people, string player) => people.ShowGuild(player, GuildId);
}

partial class PlayerState { public MembershipState Membership => Part<MembershipState>(); }

partial class ActionContext
{
    /// <summary>The player's guild; null when there is none.</summary>
    public Guild? Guild => World.Guilds.All.GetValueOrDefault(Player.Membership.GuildId);

    internal string GuildName(string guildId) => World.Guilds.All.GetValueOrDefault(guildId)?.Name ?? "";
}
