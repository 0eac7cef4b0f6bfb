namespace Tyrmoria.Engine;

/// <summary>Shown in place of an empty list; says where such things come from.</summary>
public sealed class EmptyNote : Box, ICaptioned
{
    const float Picture = 112;

    readonly Icon m_Icon;

    public EmptyNote(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        (Gap, Align, Spread) = (12, Engine.Align.Centre, Spread.Centre);
        Box lit = new("lit", this) { Flow = Flow.Stack, Width = 2 * Picture, Height = Picture };
        _ = new LightSpot("light", lit) { Side = 2 * Picture, At = Edges.Centre };
        m_Icon = new Icon("icon", lit) { Side = Picture };
        Caption = new Label("caption", this) { Style = "strong", Lines = 3, TextAlign = Engine.Align.Centre, MaxWidth = 560 };
    }

    public Label Caption { get; }

    [Term]
    public string Text { get => Caption.Text; set => Caption.Text = value; }

    public string? Icon { get => m_Icon.Drawing; set => m_Icon.Drawing = value; }
}
