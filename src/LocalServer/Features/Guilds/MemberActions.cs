using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Who belongs to a guild, and what its leader and officers decide about it.</summary>
static class MemberActions
{
    /// <summary>The share of the neighbours who are online at any time.</summary>
    static readonly Lazy<double> s_Online = new(static () => ServerSource.Read("neighbours").Part("rules").Number("online"));

    /// <summary>A player who has sent nothing for this long counts as offline. Lists of friends use the same limit.</summary>
    static readonly TimeSpan s_Away = TimeSpan.FromSeconds(Constants.OnlineStatusTimeInSec);

    /// <summary>How long neighbours stay online after their last line in the chat.</summary>
    static readonly TimeSpan s_AfterWords = TimeSpan.FromMinutes(5);

    [Answers("GUILDS.MEMBERS")]
    public static JsonObject List(ActionContext context)
    {
        GuildDays.Settle(context);
        Chat.HearNeighbours(context);
        Guild guild = context.World.Guilds.All.GetValueOrDefault(context.Payload.Text("guild_id"))
            ?? throw new RefusedException(ErrorCode.NoSuchGuild, "there is no such guild");
        return new JsonObject
        {
            ["own_guild"] = context.Player.Membership.GuildId,
            ["members"] = Wire.List(guild.Members.Where(member => context.People.Find(member.Key) is not null),
                member => Tell(context, context.People.Find(member.Key)!, member.Value))
        };
    }

    static JsonObject Tell(ActionContext context, Person person, GuildMember member)
    {
        (bool isOnline, DateTime last) = Presence(context, person.Id);
        return new JsonObject
        {
            ["id"] = person.Id, ["name"] = person.Name, ["avatar_id"] = person.AvatarId,
            ["level"] = person.Level, ["role"] = (int)member.Role, ["pvp_rank"] = person.Rating,
            ["online"] = isOnline, ["last_online"] = Wire.Time(last), ["guild_current_chest_input"] = member.Keys, ["guild_total_chest_input"] = member.AllKeys,
        };
    }

    /// <summary>
    /// Whether a member is online, and when they last were. Neighbours come and go by the hour; this depends only on the neighbour and the hour, so each call
    /// gives the same result.
    /// </summary>
    static (bool IsOnline, DateTime Last) Presence(ActionContext context, string id)
    {
        if (id == context.Player.Id) return (true, context.Now);
        if (!context.World.Neighbours.Ids.Contains(id))
            return context.LastSeen(id) is var last && context.Now - last < s_Away ? (true, context.Now) : (false, last);
        // A neighbour who has just written in the chat must be online.
        DateTime spoke = new ChatLines(context.Database).LastOf(id, context.Now);
        if (context.Now - spoke < s_AfterWords) return (true, context.Now);
        for (DateTime hour = context.Now.Date.AddHours(context.Now.Hour); ; hour = hour.AddHours(-1))
        {
            Random dice = Seeds.Dice(id, "online", hour.ToString("yyyy-MM-dd HH", CultureInfo.InvariantCulture));
            if (dice.NextDouble() >= s_Online.Value) continue;
            if (hour.AddHours(1) > context.Now) return (true, context.Now);
            DateTime left = hour.AddMinutes(dice.Next(60));
            return (false, left > spoke ? left : spoke);
        }
    }

    [Answers("GUILDS.MEMBERS.EXCLUDE")]
    public static JsonObject Exclude(ActionContext context)
    {
        string id = context.Payload.Text("user_id");
        if (context.Guild is not { } guild || !GuildActions.MayManage(guild, context.Player.Id))
            throw new RefusedException(ErrorCode.MayNotExclude, "the player may not exclude anybody");
        if (!guild.Members.TryGetValue(id, out GuildMember? member)) throw new RefusedException(ErrorCode.NobodyToExclude, "nobody of that name is a member");
        if (id == context.Player.Id || !guild.Members[context.Player.Id].Role.MayExclude(member.Role))
            throw new RefusedException(ErrorCode.ExcludeHigher, "the member stands as high as the player");
        GuildActions.Remove(context, guild, context.Other(id));
        if (!context.World.Neighbours.Ids.Contains(id)) GuildDays.TellAnswer(context, id, guild, "mail_guild_excluded", context.Now);
        return [];
    }

    [Answers("GUILDS.OFFICER.PROMOTE")]
    public static JsonObject Promote(ActionContext context) =>
        Appoint(context, GuildRole.Member, GuildRole.Officer, ErrorCode.NoSuchMember, ErrorCode.AlreadyOfficer);

    [Answers("GUILDS.OFFICER.DEMOTE")]
    public static JsonObject Demote(ActionContext context) =>
        Appoint(context, GuildRole.Officer, GuildRole.Member, ErrorCode.NoMemberToDismiss, ErrorCode.NoOfficer);

    static JsonObject Appoint(ActionContext context, GuildRole from, GuildRole to, int noMember, int wrongRole)
    {
        if (context.Guild is not { } guild || guild.Members[context.Player.Id].Role != GuildRole.Owner)
            throw new RefusedException(ErrorCode.MayNotAppoint, "only who leads appoints officers");
        if (!guild.Members.TryGetValue(context.Payload.Text("user_id"), out GuildMember? member))
            throw new RefusedException(noMember, "nobody of that name is a member");
        if (member.Role != from) throw new RefusedException(wrongRole, $"the member is {member.Role}");
        member.Role = to;
        if (!to.MayManage) GuildDays.CallOff(context, context.Payload.Text("user_id"));
        return [];
    }

    /// <summary>Accepts the guest who has asked to join by letter. The answer goes by letter, too.</summary>
    [Answers("GUILDS.ENTRY.ACCEPT")]
    public static JsonObject Accept(ActionContext context)
    {
        if (context.Guild is not { } guild || !GuildActions.MayManage(guild, context.Player.Id))
            throw new RefusedException(ErrorCode.MayNotAccept, "the player may not take anybody in");
        // The letter is deleted when its guest joins another guild, even while the leader is reading it.
        Letter letter = Request(context) ?? throw new RefusedException(ErrorCode.GuestInGuild, "nobody waits at the door by this letter");
        PlayerState guest = context.Other(GuildDays.GuestOf(letter));
        if (guest.Membership.GuildId.Length > 0) throw new RefusedException(ErrorCode.GuestInGuild, "the guest has found another guild");
        if (!GuildDays.IsFor(context, letter, guild)) throw new RefusedException(ErrorCode.GuestInGuild, "the guest has knocked at another door");
        if (GuildActions.IsFull(guild)) throw new RefusedException(ErrorCode.NoRoomForGuest, "the guild is full");
        TakeIn(context, guild, guest);
        context.Letters.Delete(context.Player.Id, letter.Number);
        return [];
    }

    /// <summary>Adds a guest who had asked to join, and says so by letter. Neighbours have no mailbox.</summary>
    public static void TakeIn(ActionContext context, Guild guild, PlayerState guest)
    {
        GuildActions.Join(context, guild, guest);
        if (!context.World.Neighbours.Ids.Contains(guest.Id)) GuildDays.TellAnswer(context, guest.Id, guild, "mail_guild_entry_accept", context.Now);
    }

    /// <summary>Refuses a guest, and says so by letter if the guest is still waiting: another officer may already have answered.</summary>
    [Answers("GUILDS.ENTRY.DECLINE")]
    public static JsonObject Decline(ActionContext context)
    {
        if (context.Guild is not { } guild || !GuildActions.MayManage(guild, context.Player.Id))
            throw new RefusedException(ErrorCode.MayNotDecline, "the player may not send anybody away");
        if (Request(context) is not { } letter) return new JsonObject { ["is_gone"] = true };
        PlayerState guest = context.Other(GuildDays.GuestOf(letter));
        bool isGone = guest.Membership.GuildId.Length > 0 || !GuildDays.IsFor(context, letter, guild);
        context.Letters.Delete(context.Player.Id, letter.Number);
        if (guest.Membership.Requests.Remove(guild.Id)) GuildDays.TellAnswer(context, guest.Id, guild, "mail_guild_entry_decline", context.Now);
        return new JsonObject { ["is_gone"] = isGone };
    }

    static Letter? Request(ActionContext context) =>
        long.TryParse(context.Payload.Text("mail_id"), NumberStyles.None, CultureInfo.InvariantCulture, out long number)
            ? context.Letters.Find(context.Player.Id, number, context.Now) is { ReferenceId: GuildDays.RequestLetter } letter ? letter : null
            : throw RefusedException.NotUnderstood("that is no letter");
}

partial class ActionContext
{
    /// <summary>When the server last heard of this player.</summary>
    internal DateTime LastSeen(string id) => new((long)(Database.Scalar("select seen from players where id = $1", id) ?? 0L), DateTimeKind.Utc);
}
