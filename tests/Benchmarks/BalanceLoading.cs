/*
 * Measures how long a balance of some 5,000 records takes to load, and what a look-up by id costs
 * afterwards. Write makes the file from the game's own records, s_File keeps its path for all
 * three rows, and Load reads, parses and fills the tables under one clock. The row for the first
 * load means what it says only if nothing in the process has loaded a balance before it.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.Benchmarks;

/// <summary>Our balance, grown to 5,000 records, from its file into the tables.</summary>
static class BalanceLoading
{
    const int Records = 5000, Runs = 30, Calls = 1_000_000;

    /// <summary>
    /// Written at the first use and then shared. The path is always fetched before Load starts its
    /// clock, so the writing is never measured.
    /// </summary>
    static readonly Lazy<string> s_File = new(Write);

    /// <summary>As at the start of the game: the code that reads the records is compiled on the way.</summary>
    public static readonly Measurement First = new("balance: 45 tables, 5,000 records, the first load", "150 ms", () =>
    {
        string file = s_File.Value;
        return Milliseconds(Load(file));
    });

    public static readonly Measurement Again = new("balance: median of 30 later loads", "150 ms", () =>
    {
        // Of 30 sorted times the one at index 15 is taken, so a few slow runs do not move the
        // result.
        double[] times = [.. Enumerable.Range(0, Runs).Select(static _ => Load(s_File.Value))];
        Array.Sort(times);
        return Milliseconds(times[Runs / 2]);
    });

    public static readonly Measurement LookUps = new("balance: look-up of a record by its id", "0 bytes", () =>
    {
        // Lets this row run alone, when no other has filled the tables.
        if (UnitsDataStorage.Instance.Records.Count == 0) Load(s_File.Value);
        // The last record would take longest to find if the look-up walked through the list.
        string id = UnitsDataStorage.Instance.GetData()[^1].Id;
        long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Calls; i++) UnitsDataStorage.Instance.GetById(id);
        double nanoseconds = Stopwatch.GetElapsedTime(start).TotalNanoseconds / Calls;
        // The bytes are the sum over all the calls, the nanoseconds are for one.
        return string.Create(CultureInfo.InvariantCulture, $"{GC.GetAllocatedBytesForCurrentThread() - bytes} bytes, {nanoseconds:0} ns");
    });

    static double Load(string file)
    {
        long start = Stopwatch.GetTimestamp();
        using JsonDocument document = JsonDocument.Parse(File.ReadAllBytes(file));
        BalanceLoader.Load(document.RootElement);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Every table grows by the same share, with copies of its own records.</summary>
    static string Write()
    {
        JsonObject balance = JsonNode.Parse(BalanceSource.ExpandText())!.AsObject();
        // A page of the help cannot be there twice.
        string[] names = [.. BalanceTables.InOrder.Select(static table => table.GetDeployName()).Where(static name => name != "helpers")];
        JsonArray[] tables = [.. names.Select(name => balance[name]!.AsArray())];
        int missing = Records - tables.Sum(static table => table.Count);
        // With 1,000 records of our own, 4,000 are missing and the share is 4, so a table of 30
        // gets 120 copies. Rounding up in each table can take the total slightly past 5,000.
        double share = missing / (double)tables.Sum(static table => table.Count);
        foreach (JsonArray table in tables)
            for (int i = 0, more = (int)Math.Ceiling(table.Count * share), count = table.Count; i < more; i++)
            {
                // The count was taken before the table grew, so copies are made of its own records
                // and not of other copies. The ids need to differ only within a table.
                JsonNode copy = table[i % count]!.DeepClone();
                copy["id"] = $"copy {i}";
                table.Add(copy);
            }
        string file = DataFolder.File("balance.json");
        File.WriteAllText(file, balance.ToJsonString());
        return file;
    }

    static string Milliseconds(double time) => time.ToString("0.0 ms", CultureInfo.InvariantCulture);
}
