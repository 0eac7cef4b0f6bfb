using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A few words and one or two buttons: what stands in a <see cref="MessageWindow"/>.</summary>
sealed class MessageSheet : IDisposable
{
    public const int Width = 560;
    const int Margin = 28;

    readonly Box m_Sheet = new("message") { Width = Width, Pad = Margin, Gap = 20, Pivot = Vector2.Zero };
    readonly Answer[] m_Answers;

    public MessageSheet(string title, string message, ReadOnlySpan<string> buttons)
    {
        _ = new Label("title", m_Sheet) { Text = title, Style = "name", TextAlign = Align.Centre, Lines = 2, Markup = false };
        _ = new Label("words", m_Sheet) { Text = message, Style = "strong", TextAlign = Align.Centre, Lines = 16, Markup = false };
        Box row = new("answers", m_Sheet) { Flow = Flow.Row, Gap = 16, Spread = Spread.Centre };
        m_Answers = new Answer[buttons.Length];
        for (int i = 0; i < buttons.Length; i++) m_Answers[i] = new Answer(buttons[i], row, isMain: i == buttons.Length - 1);
        Height = (int)MathF.Ceiling(m_Sheet.Measure(Width).Y);
        m_Sheet.Arrange(0, 0, Width, Height);
    }

    public int Height { get; }

    internal SceneObject Root => m_Sheet;

    /// <summary>The button that the mouse points at or the keys have chosen; -1 for none.</summary>
    public int Chosen { get; set; } = -1;

    public bool IsPressed { get; set; }

    public int Count => m_Answers.Length;

    public int At(Vector2 point) => Array.FindIndex(m_Answers, answer => answer.WorldBox.Contains(point.X, point.Y));

    public void Draw(SKCanvas canvas)
    {
        canvas.Clear(Theme.Colour("cream"));
        for (int i = 0; i < m_Answers.Length; i++)
            m_Answers[i].Look = i != Chosen ? ControlLook.Normal : IsPressed ? ControlLook.Pressed : ControlLook.Hover;
        m_Sheet.DrawTree(canvas);
    }

    public void Dispose() => m_Sheet.DestroyNow();

    /// <summary>A button without animations: those of the game's own buttons need its frames, which don't run here.</summary>
    sealed class Answer : Box
    {
        readonly bool m_IsMain;

        public Answer(string words, SceneObject parent, bool isMain) : base("answer", parent)
        {
            m_IsMain = isMain;
            (Flow, Spread, Pad, MinWidth, Height) = (Flow.Row, Spread.Centre, new Padding(0, 24, 7, 24), 200, 60);
            _ = new Label("caption", this) { Text = words, Style = "button", Capitals = true, TextAlign = Engine.Align.Centre };
        }

        public ControlLook Look { get; set; }

        protected override void Paint(SKCanvas canvas, float alpha) =>
            ArtLibrary.Shared.Kit.Button(canvas, Area, Theme.Button(m_IsMain ? ButtonStyle.Go : ButtonStyle.Plain), Look, alpha);
    }
}
