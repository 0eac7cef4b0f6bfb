using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The title over the upper edge of a sheet or box.</summary>
public sealed class Ribbon : Box, ICaptioned
{
    const float BandHeight = 52;

    public Ribbon(SceneObject? parent = null) : base("ribbon", parent)
    {
        Flow = Flow.Row;
        Spread = Spread.Centre;
        Height = BandHeight;
        Pad = new Padding(0, 40, 0, 40);
        Caption = new Label("title", this) { Style = "title", Capitals = true, TextAlign = Engine.Align.Centre, Shrink = 0.6f };
    }

    public Label Caption { get; }

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Ribbon(canvas, Area, Theme.Colour("ribbon"), alpha);
}
