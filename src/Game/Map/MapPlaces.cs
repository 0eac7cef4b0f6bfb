using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Between the units of the map, in which the balance counts with y up, and the pixels of its painting, with y down.</summary>
static class MapPlaces
{
    static MapData Data => GameData.Instance.Map;

    static Vector2 s_Pixels;

    /// <summary>Pixels of the painting for one unit of the map, which it fills.</summary>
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
