using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.Sources;

/// <summary>
/// Where the episodes lie in the world. The picture of the map decides that, so the places are taken from it, in units of the
/// world and with y up.
/// </summary>
sealed class WorldPlaces
{
    const string Picture = "art/scenes/world.json";

    readonly (double X, double Y)[] m_Episodes;

    public WorldPlaces()
    {
        JsonNode scene = SourceFile.Parse(Picture);
        m_Episodes = [.. scene["episodes"]!.GetValue<string>().Split(' ').Select(static place => place.Split(',') is [string x, string y]
            ? (Unit(x), Math.Round(Measures.MapHeight - Unit(y), 2)) : throw new BalanceSourceException(Picture, $"'{place}' is no place"))];
    }

    public (double X, double Y) Episode(int number) =>
        number <= m_Episodes.Length ? m_Episodes[number - 1] : throw new BalanceSourceException(Picture, $"episode {number} has no place");

    static double Unit(string pixels) => Math.Round(double.Parse(pixels, System.Globalization.CultureInfo.InvariantCulture) / Measures.MapUnit, 2);
}
