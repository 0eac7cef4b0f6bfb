using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Finds what differs between two frames, for a window that the CPU draws. Everything that is drawn leaves a trace: its place,
/// and a number that changes with its look. The window is painted again only where the traces of two frames differ.
/// </summary>
static class Traces
{
    readonly record struct Trace(object Who, SKRectI Box, int Look);

    static List<Trace> s_Now = [], s_Before = [];
    static int s_Unlike;

    /// <summary>Whether traces are recorded: only while a window's frame is being drawn.</summary>
    public static bool AreKept { get; private set; }

    public static int Count => s_Now.Count;

    public static void Begin()
    {
        (s_Now, s_Before) = (s_Before, s_Now);
        s_Now.Clear();
        AreKept = true;
    }

    /// <param name="box">in units of the canvas as it is now</param>
    /// <param name="look">null for what may look different in each frame</param>
    public static void Leave(object who, SKCanvas canvas, SKRect box, int? look)
    {
        if (!AreKept) return;
        SKMatrix m = canvas.TotalMatrix;
        int place = HashCode.Combine(m.ScaleX, m.SkewX, m.TransX, m.SkewY, m.ScaleY, m.TransY);
        s_Now.Add(new(who, SKRectI.Ceiling(m.MapRect(box), true), look is { } known ? HashCode.Combine(place, known) : ++s_Unlike));
    }

    /// <summary>Leaves a trace on the whole window, for something that doesn't say where it draws.</summary>
    public static void LeaveEverywhere(object who)
    {
        if (AreKept) s_Now.Add(new(who, new SKRectI(0, 0, Screen.Width, Screen.Height), ++s_Unlike));
    }

    /// <summary>Marks what has changed since the last frame.</summary>
    public static void End(Patches changed)
    {
        AreKept = false;
        if (s_Now.Count != s_Before.Count)
        {
            changed.AddAll();
            return;
        }
        for (int i = 0; i < s_Now.Count; i++)
        {
            Trace now = s_Now[i], before = s_Before[i];
            if (now == before) continue;
            changed.Add(now.Box);
            changed.Add(before.Box);
        }
    }
}
