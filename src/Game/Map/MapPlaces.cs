using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// Converts between the units of the map, which the balance uses and whose y axis points up, and the pixels of its painting, whose y axis points down.
/// </summary>
static class MapPlaces
{
    static MapData Data => GameData.Instance.Map;

    static Vector2 s_Pixels;

    /// <summary>The number of pixels of the painting for one unit of the map. The painting fills the whole map.</summary>
    public static float Unit(BackdropNode painting)
    {
        s_Pixels = painting.Size;
        return s_Pixels.X / Data.SizeX;
    }

    public static Vector2 UpperLeft => new(Data.Origin.X, Data.Origin.Y + Data.SizeY);

    public static Vector2 OnPainting(Vector2 place) =>
        new Vector2(place.X - UpperLeft.X, UpperLeft.Y - place.Y) / new Vector2(Data.SizeX, Data.SizeY) * s_Pixels;

    public static Vector2 OnMap(Vector2 pixel)
    {
        Vector2 at = pixel / s_Pixels * new Vector2(Data.SizeX, Data.SizeY);
        return new(UpperLeft.X + at.X, UpperLeft.Y - at.Y);
    }
}
