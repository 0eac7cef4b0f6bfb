/*
 * Times two questions that the collection asks of a large profile: the power of all heroes, and
 * the sorted list of items. Each row first calls Enter, which loads the balance and fills the one
 * PlayerProfile from a saved profile enlarged by Grow; Median then repeats the question 200 times.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;

namespace Tyrmoria.Benchmarks;

/// <summary>A player with 150 heroes and 500 items, most of them in full sets: what the lists ask for when they open.</summary>
static class Collections
{
    const int Heroes = 150, Items = 500, Runs = 200;

    public static readonly Measurement Powers = new("collection: the power of 150 heroes", "1 ms", static () =>
    {
        Enter();
        return Median(static () => PlayerProfile.Instance.PlayerHeroes.Values.Sum(static hero => hero.GetPower()));
    });

    public static readonly Measurement Sorting = new("collection: 500 items, listed and in order", "1 ms", static () =>
    {
        Enter();
        return Median(static () => PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: true).Count);
    });

    static void Enter()
    {
        Game.BattleStart.LoadBalance();
        JsonObject told = SourceFile.Parse("previews/profile.json");
        FixedIds.Apply(told);
        Grow(told["units"]!.AsArray(), Heroes);
        Grow(told["inventory"]!["equipment"]!.AsArray(), Items);
        ScriptedLine.Use(("HEROES.POWER.POST", static _ => []));
        // Both rows fill the same instance, so what the row before left there is cleared first.
        PlayerProfile.Instance.Reset();
        PlayerProfile.Instance.Init(told);
    }

    /// <summary>With copies, whose heroes wear copies.</summary>
    static void Grow(JsonArray list, int count)
    {
        // The length before growing is kept, so copies are made only of the list's own entries,
        // round after round.
        for (int i = 0, own = list.Count; list.Count < count; i++)
        {
            JsonObject copy = list[i % own]!.DeepClone().AsObject();
            // The suffix is the number of the round: of 10 heroes the first ten copies end in
            // "+0", the next ten in "+1". Items change their unit_id by the same rule and so point
            // to copied heroes; an item without one is left as it is.
            foreach (string id in (string[])["id", "unit_id"])
                if ((string?)copy[id] is { } text) copy[id] = string.Create(CultureInfo.InvariantCulture, $"{text}+{i / own}");
            // The cast picks the overload for nodes instead of the generic one for values.
            list.Add((JsonNode)copy);
        }
    }

    static string Median<T>(Func<T> run)
    {
        double[] times = new double[Runs];
        for (int i = 0; i < Runs; i++)
        {
            long start = Stopwatch.GetTimestamp();
            run();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // The first runs, slowed by compilation, end up at the far end and hardly touch the
        // median.
        Array.Sort(times);
        return string.Create(CultureInfo.InvariantCulture, $"{times[Runs / 2]:0.000} ms");
    }
}
