namespace Tyrmoria.Engine;

/// <summary>Controls at the edges of the window over a living scene; the middle stays free for it.</summary>
public sealed class HudFrame : Canvas
{
    readonly Box m_Edges;

    public HudFrame() : base("hud") => m_Edges = new Box("edges", this) { Flow = Flow.Stack, Pad = new Padding(16, 24, 16, 24) };

    protected internal override Widget ParentOf(string tag) => m_Edges;
}
