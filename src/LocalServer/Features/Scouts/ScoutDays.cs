using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What scouts find, and how neighbours fight it. Both depend on the clock, not on players being there, and are computed when a request needs them.
/// </summary>
static class ScoutDays
{
    static readonly JsonObject s_Rules = GuildRules.File.Part("scouts");
    static readonly TimeSpan s_Every = TimeSpan.FromHours(s_Rules.Number("every_hours")), s_Stay = TimeSpan.FromHours(s_Rules.Number("stay_hours"));

    /// <summary>Removes old finds, and settles those of the player's guild. A player without a guild has no scouts.</summary>
    public static void Settle(ActionContext context)
    {
        Dictionary<string, ScoutFind> all = context.World.Finds.All;
        foreach (ScoutFind old in all.Values.Where(find => find.End <= context.Now && !IsFought(find, context.Now)).ToArray())
        {
            // Neighbours may have helped since the last request.
            if (context.World.Guilds.All.GetValueOrDefault(context.People.Find(old.OwnerId)?.GuildId ?? "") is { } helpers) Help(context, helpers, old);
            GiveBack(context, old);
            all.Remove(old.Id);
        }
        if (context.Guild is not { } guild) return;
        Search(context, guild);
        AskForHelp(context, guild);
        foreach (ScoutFind find in InGuild(context, guild).ToArray()) Help(context, guild, find);
    }

    /// <summary>Ends a fight that has taken too long. Its player gets the price back.</summary>
    static void GiveBack(ActionContext context, ScoutFind find)
    {
        if (find.Fight is { } late) ScoutActions.GiveBack(find, late.Fighter(context));
    }

    static bool IsFought(ScoutFind find, DateTime now) => find.Fight is { } fight && fight.IsAwaited(now);

    public static IEnumerable<ScoutFind> InGuild(ActionContext context, Guild guild) =>
        context.World.Finds.All.Values.Where(find => guild.Members.ContainsKey(find.OwnerId) && find.End > context.Now);

    /// <summary>
    /// Adds what the player's scouts have found since the last request. They find something three times a day; a player who comes for the first time gets what
    /// was found today.
    /// </summary>
    static void Search(ActionContext context, Guild guild)
    {
        ScoutsState scouts = context.Player.Scouts;
        DateTime time = new((context.Now.Ticks - s_Stay.Ticks) / s_Every.Ticks * s_Every.Ticks, DateTimeKind.Utc);
        while ((time += s_Every) <= context.Now)
        {
            if (time <= scouts.Found || time + s_Stay <= context.Now) continue;
            scouts.Found = time;
            Random dice = Seeds.Dice(context.Player.Id, "scouts", Written(time));
            ScoutMissionData[] possible = [.. Fitting(guild).Where(mission => Places(context, mission).Any())];
            if (possible.Length == 0) continue;
            ScoutMissionData found = Draw(context, guild, possible, time, dice, find => find.OwnerId == context.Player.Id);
            string[] places = [.. Places(context, found)];
            Add(context, new ScoutFind
            {
                Id = $"{context.Player.Id} {Written(time)}", OwnerId = context.Player.Id,
                MissionId = found.Id, SpawnId = places[dice.Next(places.Length)], End = time + s_Stay
            });
        }
    }

    /// <summary>
    /// Draws one of the missions that are rarest in the same list, and then rarest in the whole guild. Several of the same kind at a time would look like a
    /// mistake.
    /// </summary>
    static ScoutMissionData Draw(ActionContext context, Guild guild, IEnumerable<ScoutMissionData> possible, DateTime time, Random dice,
        Func<ScoutFind, bool> isInList)
    {
        ILookup<string, ScoutFind> standing = context.World.Finds.All.Values
            .Where(find => guild.Members.ContainsKey(find.OwnerId) && find.End > time).ToLookup(static find => find.MissionId);
        ScoutMissionData[] rarest =
            [.. possible.GroupBy(mission => (standing[mission.Id].Count(isInList), standing[mission.Id].Count())).MinBy(static group => group.Key)!];
        return rarest[dice.Next(rarest.Length)];
    }

    static IEnumerable<ScoutMissionData> Fitting(Guild guild) =>
        ScoutMissionsDataStorage.Instance.Records.Where(mission => mission.RequiredGuildLevel <= guild.Level && mission.Spawns.Length > 0);

    /// <summary>The places that the player has reached and where nothing else is.</summary>
    static IEnumerable<string> Places(ActionContext context, ScoutMissionData mission)
    {
        HashSet<string?> reached = context.Player.Campaign.ReachedEpisodes;
        HashSet<string> taken = [.. context.Player.MapChests.Places, .. BossRules.PlacesTaken(context.Now, context.Now + s_Stay), .. PlacesOf(context)];
        return mission.Spawns.Where(place => !taken.Contains(place) && reached.Contains(SpawnsDataStorage.Instance.GetById(place)?.EpisodeId));
    }

    /// <summary>The places of the player's own finds.</summary>
    public static IEnumerable<string> PlacesOf(ActionContext context) =>
        context.World.Finds.All.Values.Where(find => find.OwnerId == context.Player.Id).Select(static find => find.SpawnId);

    /// <summary>Adds finds for which neighbours ask for help. Each day other neighbours ask, one after the other.</summary>
    static void AskForHelp(ActionContext context, Guild guild)
    {
        int wishes = (int)s_Rules.Number("shared");
        string[] neighbours = [.. guild.Members.Keys.Where(context.World.Neighbours.Ids.Contains)];
        ScoutMissionData[] possible = [.. Fitting(guild)];
        if (possible.Length == 0) return;
        for (int i = 0; i < Math.Min(wishes, neighbours.Length); i++)
        {
            long shift = s_Stay.Ticks * i / wishes;
            DateTime time = new((context.Now.Ticks - shift) / s_Stay.Ticks * s_Stay.Ticks + shift, DateTimeKind.Utc);
            string id = $"{guild.Id} {i} {Written(time)}";
            if (context.World.Finds.All.ContainsKey(id)) continue;
            Random dice = Seeds.Dice(id);
            ScoutMissionData mission = Draw(context, guild, possible, time, dice, static find => find.Shared is not null);
            // Each request draws from another part of the neighbours, so nobody asks for help twice at the same time.
            ScoutFind find = new()
            {
                Id = id, OwnerId = neighbours[dice.Next(neighbours.Length * i / wishes,
                    Math.Max(neighbours.Length * i / wishes + 1, neighbours.Length * (i + 1) / wishes))],
                MissionId = mission.Id, SpawnId = mission.Spawns[dice.Next(mission.Spawns.Length)], End = time + s_Stay, Shared = time,
            };
            Add(context, find);
            find.Until = time;
            Wound(find, Share("already_beaten", dice));
        }
    }

    static void Add(ActionContext context, ScoutFind find) => context.World.Finds.All[find.Id] = find;

    /// <summary>Lets the neighbours fight a shared find: each of them once, at a time of his own, but not while another member is fighting.</summary>
    static void Help(ActionContext context, Guild guild, ScoutFind find)
    {
        if (find.Shared is not { } shared || find.IsBeaten || find.Mission is null || IsFought(find, context.Now)) return;
        GiveBack(context, find);
        DateTime from = find.Until > shared ? find.Until : shared;
        foreach ((string member, DateTime time, double share) in Comings(context, guild, find, shared)
            .Where(coming => coming.Time > from && coming.Time <= context.Now).OrderBy(static coming => coming.Time).ToArray())
        {
            if (find.IsBeaten) break;
            Wound(find, share);
            if (find.IsBeaten) Thank(context, find, time, winner: member);
        }
        find.Until = context.Now;
    }

    static IEnumerable<(string Member, DateTime Time, double Share)> Comings(ActionContext context, Guild guild, ScoutFind find, DateTime shared)
    {
        foreach (string member in guild.Members.Keys.Where(member => member != find.OwnerId && context.World.Neighbours.Ids.Contains(member)))
        {
            Random dice = Seeds.Dice(member, find.Id);
            yield return (member, shared + (find.End - shared) * dice.NextDouble(), Share("neighbour_takes", dice));
        }
    }

    static double Share(string rule, Random dice)
    {
        JsonArray range = s_Rules.List(rule);
        return (double)range[0]! + dice.NextDouble() * ((double)range[1]! - (double)range[0]!);
    }

    static void Wound(ScoutFind find, double percent)
    {
        MissionHp enemies = find.ReadEnemies();
        enemies.Wound((float)(enemies.CalculateTotalMaxHp() * percent / 100));
        find.Keep(enemies);
    }

    /// <summary>Called when a find was beaten. Its finder and all players who have fought it get their reward by letter.</summary>
    /// <param name="winner">is named in the letters but gets none, because a player has got the reward at once</param>
    public static void Thank(ActionContext context, ScoutFind find, DateTime time, string winner)
    {
        string? name = context.People.Find(winner)?.Name;
        foreach (string player in find.Fighters.Append(find.OwnerId).Distinct())
            if (player != winner && !context.World.Neighbours.Ids.Contains(player))
                context.Letters.Write(player, "mail_scout_reward", new Gift { Gold = find.Mission!.Gold, LootboxId = find.Mission.LootboxId },
                    time, new JsonObject { ["mission_id"] = find.MissionId, ["player_id"] = winner, ["player_name"] = name });
    }

    static string Written(DateTime time) => time.ToString("yyyy-MM-dd HH", CultureInfo.InvariantCulture);
}
