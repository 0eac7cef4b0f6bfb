using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Stands where a layout file is wrong, and says so.</summary>
sealed class FaultPlate : Box
{
    static readonly SKPaint s_Paint = new() { Color = new SKColor(0xc0, 0x20, 0x90) };

    public FaultPlate(string message, SceneObject? parent) : base("fault", parent)
    {
        Pad = 8;
        _ = new Label("message", this) { Markup = false, Text = message, Lines = 4, Tone = "white", FontSize = 16 };
    }

    protected override void Paint(SKCanvas canvas, float alpha) => canvas.DrawRect(Area, s_Paint);
}
