using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>The lists that hold one value for each level of an ability, or a single one that never changes.</summary>
static class LevelValues
{
    public const int Levels = 10;

    /// <summary>Multiples of an attack grow faster than percentages, so that no level makes anybody untouchable.</summary>
    public const double OfAttack = 0.08, OfPercent = 0.03;

    public static JsonArray None => [];

    public static JsonArray Fixed(double value) => [value];

    /// <summary>The value of level 1, and for each further level this share of it more.</summary>
    public static JsonArray Growing(double first, double share)
    {
        // A level that costs something brings something, however small the value is.
        int digits = first * share < 0.01 ? 3 : 2;
        JsonArray list = [];
        for (int level = 0; level < Levels; level++)
            list.Add(Math.Round(first * (1 + share * level), digits, MidpointRounding.AwayFromZero));
        return list;
    }
}
