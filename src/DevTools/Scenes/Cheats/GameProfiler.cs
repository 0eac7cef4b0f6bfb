/*
 * Keeps a line of text in a canvas that outlives the scenes, and counts frames to measure their
 * rate. Each Update looks for F1 and adds to the count; once half a second has passed, Tell
 * rebuilds the text from the preferences that CheatsFpsPanel flips. F1 shows or hides the cheats
 * dialog, which is fetched from the current UIManager at each press.
 */
using System.Diagnostics;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>An overlay over every scene: it shows the frame rate and the memory in use, and opens the tools with F1.</summary>
sealed class GameProfiler : Behaviour
{
    const double Period = 0.5;
    const long Megabyte = 1_000_000;

    readonly Process m_Program = Process.GetCurrentProcess();
    readonly Label m_Text;
    double m_Since;
    int m_Frames;

    GameProfiler(Canvas sheet) => m_Text = new Label("text", sheet) { Style = "small", Lines = 6, At = Edges.Top | Edges.Left, Shift = new(8, 4) };

    /// <summary>Called once; the overlay outlives all scenes.</summary>
    public static void Open()
    {
        Canvas sheet = new("tools") { OutlivesScene = true, Above = 9, TakesInput = false };
        sheet.Add(new GameProfiler(sheet));
        sheet.Add(new TestScreenshot());
    }

    protected override void Update()
    {
        if (InputState.WasPressed(Key.F1)) Toggle();
        m_Frames++;
        double now = GameTime.RealtimeSinceStartup;
        // The count is divided by the time that really passed, not by Period, since a frame rarely
        // ends exactly on it: 31 frames in 0.52 s show as 60 fps.
        if (now - m_Since < Period) return;
        m_Text.Text = Tell(m_Frames / (now - m_Since));
        (m_Since, m_Frames) = (now, 0);
    }

    string Tell(double framesPerSecond)
    {
        List<string> lines = [];
        if (LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.fps_show)) lines.Add($"{framesPerSecond:0} fps");
        if (LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.fps_show_memory))
        {
            // Process keeps the sizes it has once read, so without this the first ones would be
            // shown for good.
            m_Program.Refresh();
            lines.Add($"Total: {m_Program.WorkingSet64 / Megabyte}mb / {m_Program.PrivateMemorySize64 / Megabyte}mb");
            lines.Add($"GC: {GC.GetTotalMemory(false) / Megabyte}mb / {GC.GetGCMemoryInfo().TotalCommittedBytes / Megabyte}mb");
            lines.Add($"Figures: {ArtLibrary.Shared.FigureBytes / Megabyte}mb");
        }
        return lines.Count > 0 ? string.Join("\n", lines) : "F1";
    }

    static void Toggle()
    {
        // Until the profile is initialised, or where there is no such dialog, the key does
        // nothing.
        if (UIManager.Instance is not { } screens || !PlayerProfile.Instance.IsInited || screens.GetDialog<CheatsDialog>() is not { } tools) return;
        if (tools.IsShown()) tools.Hide();
        else tools.Show();
    }

    protected override void OnDestroyed() => m_Program.Dispose();
}
