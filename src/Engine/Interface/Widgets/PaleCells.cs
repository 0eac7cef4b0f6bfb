using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Pale places for rows or cells that are still on their way: a dialog shows them while it waits for the answer that will fill the view beside them.
/// They appear after a moment, because most answers are quicker, and breathe so that nobody takes them for empty cells.
/// </summary>
public sealed class PaleCells : Widget
{
    const float Delay = 0.15f, FadeSeconds = 0.2f, Corner = 14, BreathSeconds = 1.4f;

    static readonly SKPaint s_Paint = new() { IsAntialias = true };

    float m_Shown;

    public PaleCells(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        Add(new Clock(this));
        SetActive(false);
    }

    public int Columns { get; set; } = 1;

    /// <summary>The height of a place; as many as there is room for are drawn.</summary>
    public float Row { get; set; } = 92;
    public float Gap { get; set; } = 12;

    protected override Vector2 MeasureContents(float room) => new(float.IsFinite(room) ? room : 0, Row);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        float width = (Size.X - Gap * (Columns - 1)) / Columns, appear = Math.Clamp((m_Shown - Delay) / FadeSeconds, 0, 1);
        for (float y = 0; y + Row <= Size.Y + 1; y += Row + Gap)
            for (int column = 0; column < Columns; column++)
            {
                float breath = 0.5f + 0.5f * MathF.Sin((m_Shown - y / 600 - column * 0.1f) * MathF.Tau / BreathSeconds);
                s_Paint.Color = Theme.Colour("faint").Fade(alpha * appear * (0.16f + 0.14f * breath));
                canvas.DrawRoundRect(SKRect.Create(column * (width + Gap), y, width, Row), Corner, Corner, s_Paint);
            }
    }

    sealed class Clock(PaleCells cells) : Behaviour
    {
        protected override void OnEnabled() => cells.m_Shown = 0;
        protected override void Update() => cells.m_Shown += GameTime.UnscaledDeltaTime;
    }
}
