/*
 * Lets the viewer pick a figure, play its clips and change its speed and tint while the events of
 * the clips are listed. Choosing a figure runs ShowFigure, which moves the event handler to it,
 * empties the list, builds a chip for each clip it has and applies the sliders again. Events come
 * back through EventHandlerTest to Tell. The recorder is a child of the figure's view and asks for
 * the current figure whenever it needs one.
 */
using System.Globalization;
using SkiaSharp;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Shows every figure with all its clips, at any speed and in any light, and the events that the clips send to the battle.</summary>
sealed class FigureTest : BaseDialog
{
    const int RememberedEvents = 5;
    static readonly string[] s_Clips =
    [
        "idle", "walking", "attack_melee", "attack_range", "cast_0", "cast_1", "cast_ultimate", "hurt", "death", "victory", "summon"
    ];

    [FromLayout] DropDown m_Figures = null!;
    [FromLayout] Box m_Clips = null!;
    [FromLayout] Label m_SpeedText = null!;
    [FromLayout] Slider m_Speed = null!;
    [FromLayout] Slider[] m_Tints = null!;
    [FromLayout] Label m_Events = null!;
    [FromLayout] FigureView m_Figure = null!;

    readonly List<string> m_Told = [];
    readonly EventHandlerTest m_Handler;
    FrameRecorder m_Recorder = null!;

    public FigureTest() => m_Handler = new(Tell);

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Figures.SetOptions(ArtLibrary.Shared.FigureNames.Order(StringComparer.Ordinal));
        m_Figures.Value = 0;
        m_Figure.Add(m_Recorder = new FrameRecorder(() => m_Figure.Figure));
    }

    void OnClickRecord() => m_Recorder.IsRecording = !m_Recorder.IsRecording;

    protected override void OnShow()
    {
        base.OnShow();
        ShowFigure();
    }

    void Step(int direction)
    {
        // Stops at both ends instead of wrapping round: with 20 figures, a step of 1 from index 19
        // stays at 19.
        m_Figures.Value = Math.Clamp(m_Figures.Value + direction, 0, m_Figures.Options.Count - 1);
        ShowFigure();
    }

    void ShowFigure()
    {
        m_Figure.Shown = m_Figures.Options[m_Figures.Value];
        // Comes after Shown is set, so that the handler listens to the new figure; it lets go of
        // the previous one itself.
        m_Handler.Listen(m_Figure.Figure);
        m_Told.Clear();
        m_Events.Text = "";
        while (m_Clips.Children.Count > 0) m_Clips.Children[0].DestroyNow();
        // Only clips that this figure has get a chip, so Play is never asked for a missing one.
        foreach (string clip in s_Clips.Where(clip => m_Figure.Figure!.HasClip(clip)))
            new Chip(clip, m_Clips) { Text = clip.Replace('_', ' ') }.Click.Add(() => Play(clip));
        // Speed and tint are properties of the figure, not of the view, so they are written to the
        // one now shown.
        ShowLook();
    }

    void Play(string clip)
    {
        m_Figure.Figure!.Play(clip, loop: clip is "idle" or "walking");
        // A single movement leads back to idle. Nothing follows death, so the figure isn't made to
        // stand up again.
        if (clip is not ("idle" or "walking" or "death")) m_Figure.Figure.Queue("idle", loop: true);
    }

    void ShowLook()
    {
        m_SpeedText.Text = string.Create(CultureInfo.InvariantCulture, $"Speed: {m_Speed.Value:0.0}");
        if (m_Figure.Figure is not { } figure) return;
        figure.TimeScale = m_Speed.Value;
        figure.Tint = new SKColor(Part(0), Part(1), Part(2));
        // The fraction is cut off, not rounded: a slider at 0.5 gives 127.5 and so 127.
        byte Part(int index) => (byte)(m_Tints[index].Value * byte.MaxValue);
    }

    void Tell(string what)
    {
        m_Told.Add(what);
        if (m_Told.Count > RememberedEvents) m_Told.RemoveAt(0);
        m_Events.Text = string.Join("\n", m_Told);
    }
}
