using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What happens at the walls by itself. Neighbours fight at the pace of the clock, the end of a siege decides who holds which place,
/// and each evening the places pay. It is settled whenever somebody asks.
/// </summary>
static class SiegeDays
{
    /// <summary>Two sieges; who stays away for longer finds what came of the first and of the last ones.</summary>
    static readonly TimeSpan s_Longest = TimeSpan.FromDays(14);

    /// <summary>Fights of the same neighbour differ by so much of the usual damage.</summary>
    const double Luck = 0.2;

    const int NextPlaces = 2;

    public static void Settle(ActionContext context)
    {
        // Everything but the neighbours' fights happens at full minutes, and nobody counts those by seconds.
        if (context.World.SiegesUntil > new DateTime(context.Now.Ticks - context.Now.Ticks % TimeSpan.TicksPerMinute, DateTimeKind.Utc)) return;
        SiegesState sieges = context.World.Sieges;
        // Whoever has won a place is paid for it until the next siege is over, however long he stays away.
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

    /// <summary>Up to the given moment, or to the next one at which a siege begins or ends.</summary>
    static void GoOn(ActionContext context, SiegesState sieges, DateTime until)
    {
        Siege siege = SiegeRules.At(sieges.Until);
        if (sieges.Id != siege.Id)
        {
            (sieges.Id, sieges.IsDecided) = (siege.Id, false);
            foreach (BesiegedPlace place in sieges.Places.Values) place.Damage.Clear();
            // Places that the map has gained since get their siege here.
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
        // Mostly nobody has come since somebody last asked.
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

    /// <summary>The same ones whenever somebody asks.</summary>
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
    /// A guild defends what it holds and reaches for the next places along the road, from its first one on. Where a player is among them, he
    /// chooses the new ones.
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
    /// Who did the most damage holds the place. A guild that has won more than it can hold keeps those with the most damage, and the next
    /// guild gets the others. Where nobody has fought, nothing changes.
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

    /// <summary>By letter, to those who have won the place and still belong to the guild that holds it.</summary>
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
