using System.Numerics;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Converts places of the battle to positions on the picture, and computes in which order units are drawn.</summary>
static class Field
{
    /// <summary>Pixels for one unit across the field, also used for heights.</summary>
    public const float Unit = Measures.BattleUnitX;

    const float Steps = 100;

    public static Vector2 ToPicture(Vector3D place)
    {
        (float x, float y) = Measures.OnBattlePicture(place.X, place.Z);
        return new(x, y - place.Y * Unit);
    }

    public static Vector3D FromPicture(Vector2 point)
    {
        (float x, float z) = Measures.OnBattleField(point.X, point.Y);
        return new(x, 0, z);
    }

    /// <summary>Sorting order of a place: what is nearer to the viewer is drawn later.</summary>
    public static int OrderOf(Vector3D place) => (int)(-place.Z * Steps);

    /// <summary>How much the sorting order changes with a step of so many pixels towards the viewer.</summary>
    public static int OrderOfStep(float pixels) => (int)(pixels / Measures.BattleUnitZ * Steps);

    /// <summary>Sorting order of what lies flat on the ground, below all units.</summary>
    public const int GroundOrder = -100_000;

    /// <summary>Stereo position of a sound from this place.</summary>
    public static float PanOf(Vector3D place) => Math.Clamp(place.X / BattleConstants.FieldHalfWidth, -1, 1) * 0.5f;
}
