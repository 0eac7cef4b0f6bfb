using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Tints the figure that it lives on.</summary>
sealed class SkeletonColorizer : Behaviour
{
    public required SKColor Color { get; init; }

    protected override void Start()
    {
        if (Object is FigureNode skeleton) skeleton.Figure.Tint = Color;
    }
}
