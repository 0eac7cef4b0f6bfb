using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>
/// Finds presses that were meant for something that is no longer there. People click twice: when the first click has opened a screen or changed a
/// button, the second one would buy, spend or leave whatever lies under the pointer now.
/// </summary>
static class StrayPresses
{
    const float Distance = 24;

    /// <summary>A player needs at least this long to read what has just appeared under the pointer.</summary>
    const double Seconds = 0.6;

    /// <summary>A new screen takes longer to appear and to be understood, and impatient players press again until then.</summary>
    const double SecondsOnScreen = 1;

    /// <summary>Players who close screens often click the cross once too often, and slowly. Nothing that was below it may take that press.</summary>
    const double SecondsOnCross = 1.5;

    /// <summary>
    /// A clock in seconds that leaves out stalls. While a screen is slow to open, the player can't see it yet, and presses arrive only afterwards.
    /// </summary>
    static double s_Seen;

    static double s_FrameAt, s_LastFrame;
    static double s_SeriesBegan, s_LastPress = double.NegativeInfinity;

    /// <inheritdoc cref="Pointers.SecondsOfSeries"/>
    public static double SecondsOfSeries => s_Seen - s_LastPress < Seconds ? s_Seen - s_SeriesBegan : 0;

    /// <summary>Called once a frame. A frame that took as long as the one before is no stall but a slow machine.</summary>
    public static void CountFrame()
    {
        double frame = Math.Max(0, GameTime.RealtimeSinceStartup - s_FrameAt);
        s_Seen += Math.Min(frame, Math.Max(GameTime.LongestFrame, s_LastFrame));
        (s_FrameAt, s_LastFrame) = (GameTime.RealtimeSinceStartup, frame);
    }

    public static void Reset() => s_LastPress = double.NegativeInfinity;

    /// <summary>Called for each press before any object gets it.</summary>
    /// <returns>whether the press is to be ignored</returns>
    public static bool Catch(PointerEvent pointer)
    {
        if (s_Seen - s_LastPress >= Seconds) s_SeriesBegan = s_Seen;
        s_LastPress = s_Seen;
        if (!IsStray(pointer)) return false;
        pointer.StraySeen = s_Seen;
        return true;
    }

    /// <summary>Called when a press has found its target, to compare the next press with it.</summary>
    public static void Remember(PointerEvent pointer)
    {
        pointer.ClickSheet = SheetOf(pointer.ClickTarget);
        pointer.ClickWords = WordsOf(pointer.ClickTarget);
        pointer.PressSeen = s_Seen;
    }

    static bool IsStray(PointerEvent pointer)
    {
        if (pointer.ClickTarget is not { } before) return false;
        if (Vector2.Distance(pointer.Position, pointer.PressPosition) >= Distance || Pointers.PressedBy(pointer.Hit) is not { } now) return false;
        bool isSecond = s_Seen - pointer.PressSeen < (before is { Name: SheetFrame.Cross, ActiveInTree: false } ? SecondsOnCross
            : SheetOf(now) != pointer.ClickSheet && Pointers.MeantBy(now) is not null ? SecondsOnScreen : Seconds);
        // A player who goes on pressing at that pace hasn't seen the new screen yet.
        bool goesOn = s_Seen - pointer.StraySeen < Seconds;
        if (!(isSecond || goesOn)) return false;
        // A press on the same button with the same words is intended: the player closes one screen after another.
        if (now.Name == before.Name && WordsOf(now) == pointer.ClickWords) return false;
        return now == before || SheetOf(now) != pointer.ClickSheet || (now is Widget && Pointers.FindClickable(HitTest.Find(pointer.PressPosition)) == now);
    }

    /// <summary>The letters of a button's text. Numbers are left out, because they may change with each press.</summary>
    static string WordsOf(SceneObject? item) => item is Button button ? string.Concat(button.Text.Where(char.IsLetter)) : "";

    /// <summary>The screen that a widget belongs to; null for objects of a world.</summary>
    static Canvas? SheetOf(SceneObject? item)
    {
        Canvas? sheet = null;
        for (; item is not null; item = item.Parent) sheet = item as Canvas ?? sheet;
        return sheet;
    }
}
