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

    /// <summary>
    /// A place for something else on the map: on the road, halfway to the next episode. Where the road turns back, it is beside the episode instead. It isn't
    /// further down, because a pin and the ring around its foot would cover the names of places, which are longer in some languages.
    /// </summary>
    public (double X, double Y) Behind(int number)
    {
        const double Turn = 1, Beside = 1.1, Below = 0.25;
        (double x, double y) = Episode(number);
        (double X, double Y) next = number < m_Episodes.Length ? Episode(number + 1) : (x, double.MaxValue);
        bool goesOn = Math.Abs(next.Y - y) < Turn;
        (double X, double Y) at = goesOn ? ((x + next.X) / 2, (y + next.Y) / 2) : (x + Math.Sign(x - Episode(number - 1).X) * Beside, y);
        return (Math.Round(at.X, 2), Math.Round(at.Y - Below, 2));
    }

    static double Unit(string pixels) => Math.Round(double.Parse(pixels, System.Globalization.CultureInfo.InvariantCulture) / Measures.MapUnit, 2);
}
