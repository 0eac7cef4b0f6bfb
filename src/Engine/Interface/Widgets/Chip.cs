using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A filter: one of several, in a row or a list. Its owner sets which one is selected.</summary>
public sealed class Chip : Box, ICaptioned, IPointerEnterHandler, IPointerExitHandler
{
    Icon? m_Icon;
    bool m_IsHovered;

    public Chip(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        (Flow, Gap, Height, Pad) = (Flow.Row, 8, 40, new Padding(0, 16, 0, 16));
        Caption = new Label("caption", this) { Style = "chip" };
    }

    public Label Caption { get; }

    [Term]
    public string Text { get => Caption.Text; set => Caption.Text = value; }

    public string? Icon
    {
        get => m_Icon?.Drawing;
        set => (m_Icon ??= new Icon("icon", this) { Side = 28, SiblingIndex = 0 }).Drawing = value;
    }

    public bool Selected
    {
        get;
        set
        {
            field = value;
            Caption.Style = value ? "chip-selected" : "chip";
        }
    }

    protected internal override float GivesWay => 0.4f;

    public void OnPointerEnter(PointerEvent pointer) => m_IsHovered = true;
    public void OnPointerExit(PointerEvent pointer) => m_IsHovered = false;

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Chip(canvas, Area, Selected, m_IsHovered, alpha);
}
