using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A small round button with a sign: help, next, previous.</summary>
public sealed class RoundButton : Button
{
    const float Usual = 48;

    public RoundButton(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        Style = ButtonStyle.Quiet;
        Pad = 0;
        Flow = Flow.Stack;
    }

    protected override Vector2 MeasureContents(float room) => new(Usual);

    protected override void ArrangeContents()
    {
        float rim = Size.X * 0.19f;
        Pad = rim;
        base.ArrangeContents();
        StackFlow.Hang(this, Area);
    }

    protected override void PaintBody(SKCanvas canvas, ControlLook look, float alpha) =>
        ArtLibrary.Shared.Kit.RoundButton(canvas, Area, Theme.Button(Style), look, alpha);
}
