using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>How much the player has of something, in the header. If it has a plus, a click leads to the place where the player gets more of it.</summary>
public sealed class Counter : Box, ICaptioned
{
    const float Tall = 40, IconSide = 50, IconRoom = 44, PlusSide = 28;

    readonly Icon m_Icon;
    readonly Widget m_Plus;

    public Counter(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        (Flow, Gap, Height, MinWidth, Pad) = (Flow.Row, 8, Tall, 128, new Padding(0, 4, 0, IconRoom));
        m_Icon = new Icon("icon", this) { Side = IconSide, At = Edges.Left, Shift = new Vector2(-15, 0) };
        Caption = new Label("amount", this) { Style = "counter", Grow = 1, TextAlign = Engine.Align.End };
        m_Plus = new PlusMark(this) { Width = PlusSide, Height = PlusSide };
    }

    public Label Caption { get; }

    [Term]
    public string Text { get => Caption.Text; set => Caption.Text = value; }

    public string? Icon { get => m_Icon.Drawing; set => m_Icon.Drawing = value; }

    public bool Plus
    {
        get => m_Plus.ActiveSelf;
        set
        {
            m_Plus.SetActive(value);
            Pad = Pad with { Right = value ? 4 : 16 };
        }
    }

    protected override Vector2 MeasureContents(float room)
    {
        // The amount takes all the width that is left in the row, so the width that it needs is measured here.
        Vector2 size = base.MeasureContents(float.PositiveInfinity);
        return size with { X = MathF.Max(size.X, IconRoom + Caption.Measure().X + (Plus ? 48 : 16)) };
    }

    private protected override int? PictureKey => 0;

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Counter(canvas, Area, alpha);

    sealed class PlusMark(SceneObject parent) : Widget("plus", parent)
    {
        private protected override int? PictureKey => 0;

        protected override void Paint(SKCanvas canvas, float alpha)
        {
            ArtLibrary.Shared.Kit.Plaque(canvas, Area, Theme.Colour("button-go"), alpha);
            ArtLibrary.Shared.DrawIcon(canvas, "s_plus", SKRect.Inflate(Area, -5, -5), alpha);
        }
    }
}
