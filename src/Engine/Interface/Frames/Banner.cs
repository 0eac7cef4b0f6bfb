using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The title of a page, top left.</summary>
public sealed class Banner : Box, ICaptioned
{
    const float BandHeight = 52, Tail = 34;

    public Banner(SceneObject? parent = null) : base("banner", parent)
    {
        Flow = Flow.Row;
        Spread = Spread.Centre;
        Height = BandHeight;
        MaxWidth = 440 + Tail;
        Pad = new Padding(0, 32 + Tail, 0, 32);
        Caption = new Label("title", this) { Style = "title", Capitals = true, TextAlign = Engine.Align.Centre, Shrink = 0.6f };
    }

    public Label Caption { get; }

    protected internal override float GivesWay => 0.4f;

    protected override void Paint(SKCanvas canvas, float alpha) =>
        ArtLibrary.Shared.Kit.Banner(canvas, new SKRect(0, 0, Size.X - Tail, Size.Y), Theme.Colour("ribbon"), alpha);
}
