using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Shows the tree of nodes that it lives on. The world is measured in units, x to the right and y up; its nodes are drawn
/// in pixels of the 1280x720 picture, y down, and a unit has <see cref="Unit"/> of them.
/// </summary>
public sealed class Camera : Behaviour, IStageLayer
{
    static readonly List<Camera> s_Active = [];

    /// <summary>All that are switched on. The interface asks them what lies under the pointer.</summary>
    public static IReadOnlyList<Camera> Active => s_Active;

    /// <summary>Cameras are drawn from the lowest to the highest, all of them under the interface.</summary>
    public int Depth { get; set; }

    public float Unit { get; set; } = 1;

    /// <summary>The point of the world in the middle of the view.</summary>
    public Vector2 Position { get; set; }

    /// <summary>Half the height of the view, in units.</summary>
    public float OrthographicSize { get; set; } = Measures.ScreenHeight / 2;

    /// <summary>The part of the screen that it fills, in shares of it from the upper left corner.</summary>
    public SKRect Viewport { get; set; } = new(0, 0, 1, 1);

    public CameraShake Shake { get; } = new();

    /// <summary>Width of the view divided by its height.</summary>
    public float Aspect => Place.Width / Place.Height;

    SKRect Place => new(Viewport.Left * Screen.Width, Viewport.Top * Screen.Height, Viewport.Right * Screen.Width, Viewport.Bottom * Screen.Height);

    public Vector2 ToNodes(Vector2 world) => new(world.X * Unit, -world.Y * Unit);
    public Vector2 FromNodes(Vector2 place) => new(place.X / Unit, -place.Y / Unit);

    public Vector2 WorldToScreen(Vector2 world) => NodesToScreen(ToNodes(world));
    public Vector2 ScreenToWorld(Vector2 pixels) => FromNodes(ScreenToNodes(pixels));

    public Vector2 NodesToScreen(Vector2 place) => Vector2.Transform(place, View);
    public Vector2 ScreenToNodes(Vector2 pixels) => Matrix3x2.Invert(View, out Matrix3x2 back) ? Vector2.Transform(pixels, back) : default;

    /// <summary>What a press at this place of the screen would meet, the nearest first. Allocates nothing.</summary>
    /// <returns>How many were found, at most as many as there is room for.</returns>
    public int Cast(Vector2 pixels, Span<RayHit> hits) =>
        Place.Contains(pixels.X, pixels.Y) ? BoxCollider.Cast(Object, ScreenToNodes(pixels), hits) : 0;

    /// <summary>Whether the figure is drawn at this place of the screen, regardless of what stands in front of it.</summary>
    public bool Sees(FigureNode figure, Vector2 pixels) => Place.Contains(pixels.X, pixels.Y) && figure.IsSeenAt(pixels, View);

    /// <summary>The nearest object under this place of the screen, or null.</summary>
    public SceneObject? HitAt(Vector2 pixels)
    {
        Span<RayHit> hit = [default];
        return Cast(pixels, hit) > 0 ? hit[0].Collider.Object : null;
    }

    /// <summary>From the nodes' units to the pixels of the screen. A shake moves only the picture, not the places that can be pressed.</summary>
    Matrix3x2 View
    {
        get
        {
            SKRect place = Place;
            return Matrix3x2.CreateTranslation(-ToNodes(Position))
                * Matrix3x2.CreateScale(place.Height / (2 * OrthographicSize * Unit))
                * Matrix3x2.CreateTranslation(place.MidX, place.MidY);
        }
    }

    void IStageLayer.Draw(SKCanvas canvas)
    {
        if (Object is not Node root) return;
        if (Viewport != new SKRect(0, 0, 1, 1)) canvas.ClipRect(Place);
        Matrix3x2 m = View;
        // By whole pixels: otherwise every bitmap would have to be resampled.
        Vector2 shake = ToNodes(Shake.Offset) * m.M11;
        canvas.Concat(new SKMatrix(m.M11, m.M21, m.M31 + MathF.Round(shake.X), m.M12, m.M22, m.M32 + MathF.Round(shake.Y), 0, 0, 1));
        root.DrawTree(canvas);
    }

    protected override void LateUpdate() => Shake.Advance(GameTime.DeltaTime);

    protected override void OnEnabled()
    {
        s_Active.Add(this);
        Stage.Add(this);
    }

    protected override void OnDisabled()
    {
        s_Active.Remove(this);
        Stage.Remove(this);
    }
}
