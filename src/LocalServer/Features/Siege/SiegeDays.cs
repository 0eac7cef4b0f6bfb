using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What happens in sieges without players: neighbours fight at times of their own, the end of a siege decides which guild holds which place, and each evening
/// the places pay. All of it is computed when a request needs it.
/// </summary>
static class SiegeDays
{
    /// <summary>The time of two sieges. After a longer absence only the first and the last ones are settled.</summary>
    static readonly TimeSpan s_Longest = TimeSpan.FromDays(14);

    /// <summary>By how much of the usual damage the fights of a neighbour differ.</summary>
    const double Luck = 0.2;

    const int NextPlaces = 2;

    public static void Settle(ActionContext context)
    {
        // Settled once a minute at most: everything but the neighbours' fights happens at full minutes, and these needn't be exact to the second.
        if (context.World.SiegesUntil > new DateTime(context.Now.Ticks - context.Now.Ticks % TimeSpan.TicksPerMinute, DateTimeKind.Utc)) return;
        SiegesState sieges = context.World.Sieges;
        // The beginning of a long absence is settled as well, because players who have won a place are paid for it until the next siege is over.
        DateTime latest = context.Now - s_Longest;
        if (sieges.Until < latest) Settle(context, sieges, sieges.Until + s_Longest);
        if (sieges.Until < latest) sieges.Until = latest;
        Settle(context, sieges, context.Now);
    }

    static void Settle(ActionContext context, SiegesState sieges, DateTime until)
    {
        while (sieges.Until < until)
        {
            DateTime evening = SiegeRules.PayDayAfter(sieges.Until);
            while (sieges.Until < until && sieges.Until < evening) GoOn(context, sieges, evening < until ? evening : until);
            if (sieges.Until == evening) Pay(context, evening);
        }
    }

    /// <summary>Settles up to the given moment, or to the next one at which a siege begins or ends.</summary>
    static void GoOn(ActionContext context, SiegesState sieges, DateTime until)
    {
        Siege siege = SiegeRules.At(sieges.Until);
        if (sieges.Id != siege.Id)
        {
            (sieges.Id, sieges.IsDecided) = (siege.Id, false);
            foreach (BesiegedPlace place in sieges.Places.Values) place.Damage.Clear();
            // Places that were added to the map since the last siege take part in this one.
            foreach (EpisodeData episode in SiegesState.Episodes) sieges.Places.TryAdd(episode.Id, new BesiegedPlace());
        }
        DateTime change = sieges.Until < siege.End ? siege.End : siege.Next, from = sieges.Until;
        sieges.Until = until < change ? until : change;
        if (from < siege.End) Fight(context, sieges, from, sieges.Until);
        if (sieges.Until < siege.End || sieges.IsDecided) return;
        Decide(context, sieges);
        sieges.IsDecided = true;
    }

    sealed record Attack(DateTime Time, Guild Guild, string Member, double Place, double Luck);

    static void Fight(ActionContext context, SiegesState sieges, DateTime from, DateTime until)
    {
        Attack[] attacks = [.. Attacks(context, from, until).OrderBy(static attack => attack.Time)];
        // Mostly nobody has attacked since the last request.
        if (attacks.Length == 0) return;
        Dictionary<string, int> levels = context.People.Those(context.World.Neighbours.Ids)
            .ToDictionary(static person => person.Id, static person => person.Level);
        foreach (Attack attack in attacks)
        {
            EpisodeData[] places = Aims(context, sieges, attack.Guild);
            if (places.Length == 0) continue;
            BesiegedPlace place = sieges.Places[places[(int)(attack.Place * places.Length)].Id];
            place.Add(attack.Guild.Id, attack.Member, 0);
            double damage = SiegeRules.Damage(levels[attack.Member]) * (1 + Luck * (2 * attack.Luck - 1));
            place.Add(attack.Guild.Id, attack.Member, damage * GameData.Instance.Global.GetSiegeDamageScaleFactor(sieges.CountAttacked(attack.Guild.Id)));
        }
    }

    /// <summary>The attacks of neighbours. They depend only on the neighbour and the day, so each call gives the same ones.</summary>
    static IEnumerable<Attack> Attacks(ActionContext context, DateTime from, DateTime until)
    {
        int aDay = (int)SiegeRules.File.Number("fights_a_day");
        foreach (Guild guild in context.World.Guilds.All.Values)
            foreach (string member in guild.Members.Keys.Where(context.World.Neighbours.Ids.Contains))
                for (DateTime day = from.Date; day <= until; day = day.AddDays(1))
                {
                    Random dice = Seeds.Dice(member, "siege", day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
                    for (int i = 0; i < aDay; i++)
                    {
                        Attack attack = new(day.AddDays(dice.NextDouble()), guild, member, dice.NextDouble(), dice.NextDouble());
                        if (attack.Time > from && attack.Time <= until) yield return attack;
                    }
                }
    }

    /// <summary>
    /// The places where a guild's neighbours fight: those that it holds, and the next ones along the road after its first one. If a player is in the guild,
    /// they follow the player to new places instead.
    /// </summary>
    static EpisodeData[] Aims(ActionContext context, SiegesState sieges, Guild guild)
    {
        EpisodeData[] road = [.. SiegesState.Episodes.Where(episode => sieges.Places.ContainsKey(episode.Id))];
        ILookup<bool, EpisodeData> held = road.ToLookup(episode => sieges.Places[episode.Id].HolderId == guild.Id);
        IEnumerable<EpisodeData> wanted = guild.Members.Keys.All(IsNeighbour)
            ? held[false].Where(episode => episode.Number > (held[true].FirstOrDefault()?.Number ?? 0)).Take(NextPlaces)
            : held[false].Where(episode => sieges.Places[episode.Id].Damage.GetValueOrDefault(guild.Id)?.Keys.All(IsNeighbour) == false);
        return [.. held[true], .. wanted];

        bool IsNeighbour(string member) => context.World.Neighbours.Ids.Contains(member);
    }

    /// <summary>
    /// The guild with the most damage gets the place. A guild that has won more places than it can hold keeps those with the most damage, and the next guild
    /// gets the others. Where nobody has fought, the holder stays, unless it has no room left for the place.
    /// </summary>
    static void Decide(ActionContext context, SiegesState sieges)
    {
        Dictionary<string, int> room = context.World.Guilds.All.Values.ToDictionary(static guild => guild.Id, SiegeRules.MostPlaces);
        HashSet<BesiegedPlace> decided = [];
        var claims = from place in sieges.Places.Values
                     from guild in place.Damage.Keys
                     let damage = place.DamageOf(guild)
                     where damage > 0
                     orderby damage descending, guild
                     select (place, guild);
        foreach ((BesiegedPlace place, string guild) in claims.ToArray())
        {
            if (decided.Contains(place) || room.GetValueOrDefault(guild) == 0) continue;
            decided.Add(place);
            room[guild]--;
            (place.HolderId, place.Winners) = (guild, [.. place.Damage[guild].Where(static member => member.Value > 0).Select(static member => member.Key)]);
        }
        foreach (BesiegedPlace place in sieges.Places.Values.Where(place => !decided.Contains(place)))
            if (room.GetValueOrDefault(place.HolderId) > 0) room[place.HolderId]--;
            else (place.HolderId, place.Winners) = ("", []);
    }

    /// <summary>Pays for the places by letter: to players who have won the place and are still in the guild that holds it.</summary>
    static void Pay(ActionContext context, DateTime evening)
    {
        foreach ((string id, BesiegedPlace place) in context.World.Sieges.Places)
        {
            if (EpisodesDataStorage.Instance.GetById(id) is not { } episode
                || context.World.Guilds.All.GetValueOrDefault(place.HolderId) is not { } guild) continue;
            foreach (string winner in place.Winners.Where(winner => guild.Members.ContainsKey(winner) && !context.World.Neighbours.Ids.Contains(winner)))
            {
                Gift gift = new() { Gold = episode.SiegeGoldReward, Crystals = episode.SiegeCrystalsReward };
                if (episode.SiegeMaterialIdReward is { Length: > 0 } material) gift.Add(material, episode.SiegeMaterialRewardAmount);
                context.Letters.Write(winner, "mail_siege_reward", gift, evening, new JsonObject { ["episode_id"] = id });
            }
        }
    }
}
