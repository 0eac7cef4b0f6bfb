using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Finding a guild, joining and leaving it.</summary>
static class GuildActions
{
    static GuildData Rules => GameData.Instance.GuildData;

    public static bool IsFull(Guild guild) => guild.Members.Count >= Rules.MaxMembers;

    public static bool MayManage(Guild guild, string player) => guild.Members.GetValueOrDefault(player)?.Role.MayManage == true;

    static Guild Named(ActionContext context) =>
        context.World.Guilds.All.GetValueOrDefault(context.Payload.Text("guild_id"))
            ?? throw new RefusedException(ErrorCode.NoSuchGuild, "there is no such guild");

    [Answers("GUILDS.INFO")]
    public static JsonObject Info(ActionContext context)
    {
        GuildDays.Settle(context);
        JsonObject told = new() { ["guild"] = Tell(context, Named(context)), ["own_guild"] = context.Player.Membership.GuildId };
        // The last leader may have left, so that the player leads now.
        if (context.Guild is { } own) told["own_role"] = (int)own.Members[context.Player.Id].Role;
        return told;
    }

    /// <summary>Lists the guilds that would accept the player.</summary>
    [Answers("GUILDS.RECOMENDATIONS")]
    public static JsonObject Recommend(ActionContext context) => List(context, context.World.Guilds.All.Values
        .Where(guild => guild.Privacy != GuildPrivacyType.Private && !IsFull(guild) && guild.RequiredLevel <= context.Player.Account.Level));

    [Answers("GUILDS.SEARCH")]
    public static JsonObject Search(ActionContext context)
    {
        string[] wanted = Plain(context.Payload.Text("search_string").Trim());
        return List(context, context.World.Guilds.All.Values.Where(guild => GuildRules.NamesOf(guild).SelectMany(Plain)
            .Any(name => Array.Exists(wanted, word => name.Contains(word, StringComparison.OrdinalIgnoreCase)))));
    }

    /// <summary>
    /// A name in plain letters, with umlauts rewritten in both ways: the founder's language decided how the guild is written, but friends search for what they
    /// were told.
    /// </summary>
    static string[] Plain(string name) => [PlainLetters.Of(name, isGerman: false), PlainLetters.Of(name, isGerman: true)];

    /// <summary>Whether the guild has this name in any language. Otherwise a founder could read the name of the new guild twice in one list.</summary>
    internal static bool IsCalled(Guild guild, string name) =>
        GuildRules.NamesOf(guild).SelectMany(Plain)
            .Any(known => known.Equals(name, StringComparison.OrdinalIgnoreCase) || ShownNames.AsRead(known) == ShownNames.AsRead(name));

    static JsonObject List(ActionContext context, IEnumerable<Guild> guilds) =>
        new()
        {
            ["guilds"] = Wire.List(guilds.OrderByDescending(guild => HasPlayers(context, guild))
                .ThenBy(static guild => guild.Name, StringComparer.OrdinalIgnoreCase).Take(50), guild => Tell(context, guild))
        };

    /// <summary>Whether the guild has members who aren't neighbours.</summary>
    static bool HasPlayers(ActionContext context, Guild guild) => !guild.Members.Keys.All(context.World.Neighbours.Ids.Contains);

    static JsonObject Tell(ActionContext context, Guild guild) => new()
    {
        ["id"] = guild.Id, ["name"] = guild.Name, ["description"] = guild.Motto, ["country_id"] = guild.CountryId, ["avatar_id"] = guild.EmblemId,
        ["required_level"] = guild.RequiredLevel, ["privacy"] = (int)guild.Privacy, ["time_zone"] = guild.TimeZone,
        ["members_count"] = guild.Members.Count,
        ["leader_name"] = context.People.Find(guild.Members.FirstOrDefault(static member => member.Value.Role == GuildRole.Owner).Key ?? "")?.Name,
        ["guild_keys"] = guild.Keys, ["guild_chest"] = guild.ChestId, ["level"] = guild.Level, ["guild_coins"] = guild.Coins,
        ["total_power"] = guild.Members.Keys.Sum(member => PowerOf(context, member)),
    };

    /// <summary>
    /// The power of the squad with which a member fights, as the member sees it, so that the guild's power is the sum of what its members see. For neighbours
    /// it is stored in the list of people; for players that list has the power of their defence.
    /// </summary>
    static double PowerOf(ActionContext context, string member)
    {
        if (context.World.Neighbours.Ids.Contains(member)) return context.People.Find(member)?.Power ?? 0;
        PlayerState player = context.Other(member);
        return Math.Round(Strength.Of(player, player.Armies.Armies[ArmiesState.Attack]));
    }

    [Answers("GUILDS.JOIN")]
    public static JsonObject JoinOpen(ActionContext context)
    {
        Guild guild = Named(context);
        CheckLevel(context, guild, ErrorCode.GuildPrivate);
        if (context.Guild is not null) throw RefusedException.OutOfStep("the player is in a guild");
        if (IsFull(guild)) throw new RefusedException(ErrorCode.GuildFull, "the guild is full");
        if (guild.Privacy != GuildPrivacyType.Open) throw new RefusedException(ErrorCode.GuildPrivate, "the guild wants to be asked");
        Join(context, guild);
        return new JsonObject { ["status"] = "ok" };
    }

    public static void Join(ActionContext context, Guild guild) => Join(context, guild, context.Player);

    public static void Join(ActionContext context, Guild guild, PlayerState player)
    {
        guild.Add(player, GuildRole.Member, context.Now);
        GuildRules.BringKept(context, guild, player);
        player.Count(Deed.GuildJoined);
        player.Celebrate("guild joined");
    }

    /// <summary>
    /// Asks to join a guild. The answer comes by letter: from neighbours after some minutes, or when a real player who leads the guild has decided.
    /// </summary>
    [Answers("GUILDS.ENTRY.REQUEST")]
    public static JsonObject Ask(ActionContext context)
    {
        Guild guild = Named(context);
        CheckLevel(context, guild, ErrorCode.EntryNotAsked);
        MembershipState membership = context.Player.Membership;
        if (context.Guild is not null) throw new RefusedException(ErrorCode.EntryInGuild, "the player is in a guild");
        if (IsFull(guild)) throw new RefusedException(ErrorCode.EntryFull, "the guild is full");
        if (guild.Privacy != GuildPrivacyType.Application) throw new RefusedException(ErrorCode.EntryNotAsked, "the guild takes no requests");
        JsonArray minutes = GuildRules.File.List("answer_minutes");
        if (!membership.Requests.TryAdd(guild.Id, context.Now.AddMinutes(context.Dice.Next((int)minutes[0]!, (int)minutes[1]! + 1))))
            throw new RefusedException(ErrorCode.EntryPending, "the player has asked before");
        if (GuildDays.RealLeaders(context, guild) is { Length: > 0 } leaders)
        {
            membership.Requests[guild.Id] = context.Now + GuildDays.Patience;
            foreach (string leader in leaders) GuildDays.WriteRequest(context, leader, guild, context.People.Find(context.Player.Id)!);
        }
        return new JsonObject { ["status"] = "ok" };
    }

    /// <summary>The leader may have raised the required level after the player had opened the guild's page.</summary>
    static void CheckLevel(ActionContext context, Guild guild, int refusal)
    {
        if (context.Player.Account.Level < guild.RequiredLevel) throw new RefusedException(refusal, "the guild wants a higher level");
    }

    [Answers("GUILDS.LEAVE")]
    public static JsonObject Leave(ActionContext context)
    {
        Guild guild = context.Guild ?? throw new RefusedException(ErrorCode.NotInGuild, "the player is in no guild");
        Remove(context, guild, context.Player);
        return [];
    }

    /// <summary>
    /// Removes a member. When the leader leaves, a real player leads the guild: an officer if there is one, otherwise the one of the highest level. A neighbour
    /// leads only when there is no real player, because he would never change its rules again. When the last member leaves, the guild is closed.
    /// </summary>
    public static void Remove(ActionContext context, Guild guild, PlayerState player)
    {
        bool hasLed = guild.Members[player.Id].Role == GuildRole.Owner;
        guild.Remove(player);
        GuildDays.CallOff(context, player.Id);
        if (guild.Members.Count == 0) context.World.Guilds.All.Remove(guild.Id);
        else if (hasLed)
            guild.Members.OrderBy(member => context.World.Neighbours.Ids.Contains(member.Key))
                .ThenByDescending(static member => member.Value.Role == GuildRole.Officer)
                .ThenByDescending(member => context.People.Find(member.Key)?.Level ?? 0)
                .ThenBy(static member => member.Value.Since).First().Value.Role = GuildRole.Owner;
    }
}
