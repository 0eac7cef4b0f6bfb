using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A guild's shield with its sign.</summary>
public sealed class Emblem(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    [AttributeName("name")]
    public string? Drawing { get; set; }

    /// <summary>The people in whose colour it is painted.</summary>
    public string Race { get; set; } = "human";

    protected override Vector2 MeasureContents(float room) => new(96);

    protected override void Paint(SKCanvas canvas, float alpha) =>
        ArtLibrary.Shared.Kit.Emblem(canvas, Area, ArtLibrary.Shared.Palettes.Race(Race), Drawing ?? "s_star", alpha);
}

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
