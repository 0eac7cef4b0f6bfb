using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>The lists that hold one value for each level of an ability, or a single one that never changes.</summary>
static class LevelValues
{
    public const int Levels = 10;

    public static JsonArray None => [];

    public static JsonArray Fixed(double value) => [value];

    /// <summary>The value of level 1, and for each further level this step more.</summary>
    public static JsonArray Growing(double first, double step, int digits)
    {
        JsonArray list = [];
        for (int level = 0; level < Levels; level++) list.Add(Math.Round(first + step * level, digits, MidpointRounding.AwayFromZero));
        return list;
    }
}
