using System.Numerics;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Where a place of the battle lies on the picture, and what stands before what.</summary>
static class Field
{
    /// <summary>Pixels of the picture for one unit across the field; heights are measured alike.</summary>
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

    /// <summary>The nearer to the viewer, the later it is drawn.</summary>
    public static int OrderOf(Vector3D place) => (int)(-place.Z * Steps);

    /// <summary>What a step of so many pixels towards the viewer adds to it.</summary>
    public static int OrderOfStep(float pixels) => (int)(pixels / Measures.BattleUnitZ * Steps);

    /// <summary>Flat on the ground: below everybody who stands on it.</summary>
    public const int GroundOrder = -100_000;

    /// <summary>How far to the left or right a sound comes from.</summary>
    public static float PanOf(Vector3D place) => Math.Clamp(place.X / BattleConstants.FieldHalfWidth, -1, 1) * 0.5f;
}
