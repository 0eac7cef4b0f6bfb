namespace Tyrmoria.Engine;

/// <summary>A small heading with a line to the end of the row.</summary>
public sealed class Section : Box, ICaptioned
{
    readonly Rule m_Rule;

    public Section(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        (Flow, Gap) = (Flow.Row, 12);
        Caption = new Label("caption", this) { Style = "section", Tone = "soft" };
        m_Rule = new Rule("rule", this) { Grow = 1 };
    }

    public Label Caption { get; }

    [Term]
    public string Text { get => Caption.Text; set => Caption.Text = value; }

    public bool OnDark
    {
        set
        {
            m_Rule.OnDark = value;
            Caption.Tone = value ? "dim" : "soft";
        }
    }
}
