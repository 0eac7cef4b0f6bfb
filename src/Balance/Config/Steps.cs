using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Tables of steps: the first entry is for the first time, the last one for every later time.</summary>
public static class Steps
{
    /// <summary>The price of something for which the balance has no price. Nobody can pay it, and screens don't offer it.</summary>
    public const int NotOffered = int.MaxValue;

    internal static int PriceAt(this int[] prices, int step) => prices.Length == 0 ? NotOffered : prices.At(step)!;

    /// <summary>The entry of a step counted from 0. Steps outside the table get the nearest entry.</summary>
    internal static T? At<T>(this T[] table, int step) => table.Length == 0 ? default : table[Math.Clamp(step, 0, table.Length - 1)];

    /// <summary>The entry at an index; the default value outside the table.</summary>
    internal static T? Inside<T>(this T[] table, int place) => (uint)place < (uint)table.Length ? table[place] : default;

    /// <summary>One price from each object of the list.</summary>
    internal static int[] Prices(this JsonElement json, string key, string currency)
    {
        int[] prices = json.Steps(key, currency);
        if (prices.Length == 0) Log.Warning($"Balance config: '{key}' holds no price, so that it is not offered");
        return prices;
    }
}
