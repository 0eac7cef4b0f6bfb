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

    /// <summary>Neighbours have fought and places have paid up to this moment.</summary>
    public DateTime Until { get; set; }

    /// <summary>The besieged places, by their episode.</summary>
    [StoredOneByOne]
    public Dictionary<string, BesiegedPlace> Places { get; init; } = [];

    /// <summary>How many places a guild attacks in this siege: the more, the less its blows count.</summary>
    public int CountAttacked(string guildId) => Places.Values.Count(place => place.Damage.ContainsKey(guildId));

    internal override void Begin(WorldState world, DateTime now)
    {
        foreach (EpisodeData episode in Episodes) Places.Add(episode.Id, new BesiegedPlace());
        foreach ((string guild, JsonNode? numbers) in SiegeRules.File.Part("owners"))
            foreach (JsonNode? number in numbers!.AsArray())
                if (Episodes.FirstOrDefault(episode => episode.Number == (int)number!) is { } episode) Places[episode.Id].HolderId = guild;
        // A siege that runs already has been fought in since it began.
        Siege siege = SiegeRules.At(now);
        (Id, IsDecided, Until) = (siege.Id, !siege.IsRunning(now), siege.IsRunning(now) ? siege.Start : now);
    }

    /// <summary>Along the road. Missions that are no part of the story belong to no place.</summary>
    internal static IEnumerable<EpisodeData> Episodes =>
        EpisodesDataStorage.Instance.Records.Where(static episode => episode.Number > 0).OrderBy(static episode => episode.Number);
}

public sealed class BesiegedPlace
{
    /// <summary>The guild that holds it; empty without one.</summary>
    public string HolderId { get; set; } = "";

    /// <summary>Who has won it: they are paid each evening.</summary>
    public List<string> Winners { get; set; } = [];

    /// <summary>In this siege, by guild and member. A guild that has only begun to fight here stands in it as well.</summary>
    public Dictionary<string, Dictionary<string, double>> Damage { get; init; } = [];

    public double DamageOf(string guildId) => Damage.TryGetValue(guildId, out Dictionary<string, double>? members) ? members.Values.Sum() : 0;

    /// <summary>In whole points, as everybody reads them: two friends who add theirs up come to what their guild's page says.</summary>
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
