/*
 * Keeps the list of running tweens and moves them on with each call of Advance. A tween adds
 * itself when it is constructed. One that a sequence has taken in is led by that sequence alone,
 * so Advance drops it from the list and the lookups by id pass over it.
 */
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>All running tweens, and the ways to make one for any value.</summary>
public static class Tweens
{
    static readonly List<Tween> s_Running = [];

    public static Tween To(float seconds, Func<float> get, Action<float> set, float to) =>
        new ValueTween<float>(seconds, get, (from, done) => set(from + (to - from) * done));

    public static Tween To(float seconds, Func<Vector2> get, Action<Vector2> set, Vector2 to) =>
        new ValueTween<Vector2>(seconds, get, (from, done) => set(from + (to - from) * done));

    public static bool IsRunning(string id)
    {
        foreach (Tween tween in s_Running)
            if (tween.Id == id && tween is { IsOver: false, Whole: null }) return true;
        return false;
    }

    public static void Kill(string id) => Each(id, static tween => tween.Kill());
    public static void Complete(string id) => Each(id, static tween => tween.Complete());

    internal static void Add(Tween tween) => s_Running.Add(tween);

    internal static void Advance()
    {
        // Tweens that are added during this loop start in the next frame.
        int count = s_Running.Count, kept = 0;
        // Count is read anew because callbacks may add tweens, which must be kept too. Survivors
        // close up in order: if the second of three ends, the third moves to index 1 and the last
        // place is cut.
        for (int i = 0; i < s_Running.Count; i++)
        {
            Tween tween = s_Running[i];
            if (i < count && tween.Whole is null) Advance(tween);
            if (!tween.IsOver && tween.Whole is null) s_Running[kept++] = tween;
        }
        s_Running.RemoveRange(kept, s_Running.Count - kept);
    }

    static void Advance(Tween tween)
    {
        try { tween.Advance(tween.InRealTime ? GameTime.UnscaledDeltaTime : GameTime.DeltaTime); }
        catch (Exception exception)
        {
            // Ends just the tween whose getter, setter or callback threw; the others still
            // advance.
            tween.Kill();
            Log.Error($"A tween of '{tween.Owner}' failed", exception);
        }
    }

    static void Each(string id, Action<Tween> action)
    {
        // The count is taken first, so tweens added by callbacks of the action are left alone.
        for (int i = 0, count = s_Running.Count; i < count; i++)
            if (s_Running[i] is { Whole: null, IsOver: false } tween && tween.Id == id) action(tween);
    }
}
