using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>What happens in guilds by itself: neighbours bring their share once a day, doors are answered, and somebody knocks.</summary>
static class GuildDays
{
    const int MostDays = 3;

    /// <summary>Among whom chance chooses who knocks: those who are as far as the player.</summary>
    const int Guests = 4;

    /// <summary>By which somebody knocks at the door.</summary>
    public const string RequestLetter = "mail_guild_entry_request";

    public static void Settle(ActionContext context)
    {
        GuildsState guilds = context.World.Guilds;
        DateTime today = context.Now.Date;
        if (guilds.Day < today.AddDays(-MostDays)) guilds.Day = today.AddDays(-MostDays);
        for (; guilds.Day < today; guilds.Day = guilds.Day.AddDays(1))
            foreach (Guild guild in guilds.All.Values.ToArray())
                foreach (string member in guild.Members.Keys.Where(context.World.Neighbours.Ids.Contains).ToArray())
                    GuildRules.Bring(context, guild, member, GuildRules.File.Part("neighbour_a_day"));
        Answer(context);
        Knock(context);
    }

    /// <summary>Neighbours take whoever fits, if there is room by then.</summary>
    static void Answer(ActionContext context)
    {
        MembershipState membership = context.Player.Membership;
        foreach ((string id, DateTime time) in membership.Requests.Where(request => request.Value <= context.Now).OrderBy(static request => request.Value).ToArray())
        {
            membership.Requests.Remove(id);
            if (context.World.Guilds.All.GetValueOrDefault(id) is not { } guild) continue;
            bool isTaken = membership.GuildId.Length == 0 && !GuildActions.IsFull(guild);
            if (isTaken) GuildActions.Join(context, guild);
            context.Letters.Write(context.Player.Id, isTaken ? "mail_guild_entry_accept" : "mail_guild_entry_decline", Gift.Nothing, time,
                new JsonObject { ["guild_name"] = guild.Name, ["guild_id"] = guild.Id, ["guild_avatar"] = guild.EmblemId });
        }
    }

    /// <summary>At the door of a guild that a player leads, somebody without one knocks each day.</summary>
    static void Knock(ActionContext context)
    {
        MembershipState membership = context.Player.Membership;
        if (context.Guild is not { } guild || !GuildActions.MayManage(guild, context.Player.Id) || membership.LastKnock >= context.Now.Date || GuildActions.IsFull(guild)) return;
        membership.LastKnock = context.Now.Date;
        Person[] free = [.. context.People.InGuild("").Where(person => person.Level >= guild.RequiredLevel && context.World.Neighbours.Ids.Contains(person.Id))
            .OrderBy(person => Math.Abs(person.Level - context.Player.Account.Level)).Take(Guests)];
        if (free.Length == 0) return;
        Person guest = free[Seeds.Dice(guild.Id, "door", context.Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)).Next(free.Length)];
        context.Letters.Write(context.Player.Id, RequestLetter, Gift.Nothing, context.Now, new JsonObject
        {
            ["guild_name"] = guild.Name, ["player_name"] = guest.Name, ["player_id"] = guest.Id, ["avatar_id"] = guest.AvatarId,
            ["level"] = guest.Level, ["rank"] = guest.Rating, ["heroes_owned"] = context.Other(guest.Id).Heroes.Owned.Count,
        });
    }
}
