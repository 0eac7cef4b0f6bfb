namespace Tyrmoria.Engine;

/// <summary>What something costs: a kind of money and an amount. On a button it stands below the button's word.</summary>
public sealed class Price : Box, ICaptioned
{
    readonly Icon m_Icon;

    public Price(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        (Flow, Gap) = (Flow.Row, 4);
        m_Icon = new Icon("icon", this) { Side = 27 };
        Caption = new Label("amount", this) { Style = "caption" };
    }

    public Label Caption { get; }

    [Term]
    public string Text { get => Caption.Text; set => Caption.Text = value; }

    public string? Icon { get => m_Icon.Drawing; set => m_Icon.Drawing = value; }

    /// <summary>Whether it is more than the player has. The button can still be pressed: it leads to the place where the player gets more.</summary>
    public bool TooDear
    {
        get;
        set
        {
            field = value;
            Caption.Style = value ? "too-dear" : "caption";
        }
    }
}
