using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>How full something is, with a text on it.</summary>
public sealed class Bar : Widget, ICaptioned
{
    const float Usual = 120, Tall = 26;

    public Bar(string name = "", SceneObject? parent = null) : base(name, parent) =>
        Caption = new Label("caption", this) { Style = "small", TextAlign = Align.Centre };

    public Label Caption { get; }

    [Term]
    public string Text { get => Caption.Text; set => Caption.Text = value; }

    /// <summary>0 is empty, 1 is full.</summary>
    public float Value { get; set; }

    /// <summary>The bar behind it: what was just lost, up to this share.</summary>
    public float Trailing { get; set; }

    /// <summary>Lines that divide it into so many parts.</summary>
    public int Ticks { get; set; }

    /// <summary>A colour by its meaning: "bar", "bar-health", "bar-enemy", "bar-mana".</summary>
    public string Tone { get; set { Theme.Colour(value); field = value; } } = "bar";

    protected override Vector2 MeasureContents(float room) => new(Usual, Tall);

    private protected override int? PictureKey => HashCode.Combine(Value, Trailing, Ticks, Tone);

    protected override void Paint(SKCanvas canvas, float alpha) =>
        ArtLibrary.Shared.Kit.Bar(canvas, Area, Value, Theme.Colour(Tone), Trailing, Ticks, alpha);
}
