using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>The offers that came to a player, and what became of them.</summary>
[StoredAs("offers")]
public sealed class OffersState : PlayerPart
{
    /// <summary>By their names in <c>offers.json</c>.</summary>
    public Dictionary<string, OfferVisit> Visits { get; init; } = [];

    /// <summary>The offers that are open to the player now and not bought yet.</summary>
    internal IEnumerable<(Offer Offer, OfferVisit Visit)> Open(PlayerState player, DateTime now)
    {
        foreach (Offer offer in Offer.All)
        {
            if (!player.Campaign.IsCompleted(offer.Mission, MissionDifficulty.Normal)) continue;
            OfferVisit? visit = Visits.GetValueOrDefault(offer.Name);
            if (offer.EndAt(now, visit?.End) is { } end && end != visit?.End)
                Visits[offer.Name] = visit = new() { End = end, Number = (visit?.Number ?? 0) + 1, Since = now };
            if (visit is { IsBought: false } && visit.End > now) yield return (offer, visit);
        }
    }
}

/// <summary>The latest visit of an offer, which may come again.</summary>
public sealed class OfferVisit
{
    public DateTime End { get; init; }

    /// <summary>When the player first heard of the offer.</summary>
    public DateTime Since { get; init; }

    /// <summary>How often the offer has come; 1 for the first time.</summary>
    public int Number { get; init; }
    public bool IsBought { get; set; }
}

partial class PlayerState { public OffersState Offers => Part<OffersState>(); }

/// <summary>A line of <c>offers.json</c>.</summary>
sealed record Offer(string Name, JsonObject Line)
{
    static readonly Lazy<Offer[]> s_All = new(static () => [.. ServerSource.Read("offers").Select(static line => new Offer(line.Key, line.Value.Record()))]);

    public static Offer[] All => s_All.Value;

    bool ComesAgain => Line.Has("every");

    /// <summary>The mission that the player has to win before the offer comes.</summary>
    public string Mission => Line.Text(ComesAgain ? "from" : "after");

    /// <summary>When the present visit of the offer ends; null when it isn't there now.</summary>
    /// <param name="last">
    /// the end of the last visit; null before the first one. An offer that comes only once comes when the player can first hear of it.
    /// </param>
    public DateTime? EndAt(DateTime now, DateTime? last)
    {
        TimeSpan stay = TimeSpan.FromHours(Line.Number("hours"));
        if (!ComesAgain) return last ?? now + stay;
        DateTime begin = Helper.GetNextOccurrence(Line.Text("every"), now - stay);
        return begin <= now ? begin + stay : null;
    }

    /// <summary>The contents of the offer. Things in a list of their own take turns from visit to visit.</summary>
    public string[] Loots(OfferVisit visit) =>
        [.. Line.List("loot").Select(loot => (string)(loot is JsonArray turns ? turns[(visit.Number - 1) % turns.Count] : loot)!)];
}
