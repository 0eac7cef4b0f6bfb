using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>A part of a widget that a class of the game draws by itself.</summary>
sealed class Drawn(SceneObject parent, Action<SKCanvas, SKRect, float> paint) : Widget("drawn", parent)
{
    protected override void Paint(SKCanvas canvas, float alpha) => paint(canvas, Area, alpha);
}
