using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Who holds the places of the map, and who fights for them.</summary>
[StoredAs("sieges")]
public sealed class SiegesState : WorldPart
{
    /// <summary>The siege that the damage belongs to. When it is over, its damage is kept until the next one begins.</summary>
    public string Id { get; set; } = "";
    public bool IsDecided { get; set; }

    /// <summary>The time up to which neighbours have fought and places have paid.</summary>
    public DateTime Until { get; set; }

    /// <summary>The besieged places, by their episode.</summary>
    [StoredOneByOne]
    public Dictionary<string, BesiegedPlace> Places { get; init; } = [];

    /// <summary>How many places a guild attacks in this siege. The more there are, the less its damage counts.</summary>
    public int CountAttacked(string guildId) => Places.Values.Count(place => place.Damage.ContainsKey(guildId));

    internal override void Begin(WorldState world, DateTime now)
    {
        foreach (EpisodeData episode in Episodes) Places.Add(episode.Id, new BesiegedPlace());
        foreach ((string guild, JsonNode? numbers) in SiegeRules.File.Part("owners"))
            foreach (JsonNode? number in numbers!.AsArray())
                if (Episodes.FirstOrDefault(episode => episode.Number == (int)number!) is { } episode) Places[episode.Id].HolderId = guild;
        // If a siege is already running, the neighbours' fights since its beginning are computed as well.
        Siege siege = SiegeRules.At(now);
        (Id, IsDecided, Until) = (siege.Id, !siege.IsRunning(now), siege.IsRunning(now) ? siege.Start : now);
    }

    /// <summary>The episodes along the road, in their order. Those that are no part of the story have no number, and no place on the map.</summary>
    internal static IEnumerable<EpisodeData> Episodes =>
        EpisodesDataStorage.Instance.Records.Where(static episode => episode.Number > 0).OrderBy(static episode => episode.Number);
}

public sealed class BesiegedPlace
{
    /// <summary>The guild that holds the place; empty without one.</summary>
    public string HolderId { get; set; } = "";

    /// <summary>The players who have won the place: they are paid each evening.</summary>
    public List<string> Winners { get; set; } = [];

    /// <summary>The damage in this siege, by guild and member. A guild that has only begun to fight here has an entry as well.</summary>
    public Dictionary<string, Dictionary<string, double>> Damage { get; init; } = [];

    public double DamageOf(string guildId) => Damage.TryGetValue(guildId, out Dictionary<string, double>? members) ? members.Values.Sum() : 0;

    /// <summary>Adds damage in whole points, as players see it, so that the members' damage adds up to the guild's.</summary>
    internal void Add(string guildId, string member, double damage)
    {
        if (!Damage.TryGetValue(guildId, out Dictionary<string, double>? members)) Damage.Add(guildId, members = []);
        members[member] = Math.Round(members.GetValueOrDefault(member) + damage);
    }
}

partial class WorldState
{
    public SiegesState Sieges => Part<SiegesState>();

    /// <inheritdoc cref="SiegesState.Until"/>
    internal DateTime SiegesUntil => Look<SiegesState>().Until;
}
