using System.Numerics;
using System.Runtime.InteropServices;

namespace Tyrmoria.Engine;

/// <summary>
/// The input of mouse, fingers and keyboard in this frame. The window adds events between the frames, tests add
/// them directly; the game sees a new state at the start of each frame, and it doesn't change until the next.
/// </summary>
public static class InputState
{
    /// <summary>The finger that the mouse counts as.</summary>
    public const int Mouse = -1;

    /// <summary>The finger that a press with the keyboard counts as.</summary>
    public const int Keys = -2;

    enum Kind { Press, Move, Release, Cancel, Leave }
    readonly record struct Fed(Kind Kind, int Finger, Vector2 At);

    static List<Fed> s_Fed = [], s_Left = [];
    static readonly List<Touch> s_Touches = [];
    static List<Keystroke> s_Keystrokes = [], s_FedKeystrokes = [];
    static readonly HashSet<Key> s_Held = [];
    static Vector2 s_FedWheel;

    /// <summary>The mouse and all fingers that press, and those that were lifted in this frame.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(s_Touches);

    /// <summary>Where the mouse is, pressed or not; else the place of the last touch.</summary>
    public static Vector2 PointerPosition { get; private set; }

    /// <summary>False before the mouse came and after it left the window: nothing is hovered then.</summary>
    public static bool HasHover { get; private set; }

    /// <summary>How far the wheel was turned in this frame; up and right are positive.</summary>
    public static Vector2 Wheel { get; private set; }

    /// <summary>Any finger or button went down in this frame.</summary>
    public static bool AnyPressBegan { get; private set; }

    /// <summary>Whether the mouse was moved in this frame, or a mouse button or finger pressed.</summary>
    public static bool IsPointing { get; private set; }

    /// <summary>Keys and texts of this frame, in the order in which they came.</summary>
    public static ReadOnlySpan<Keystroke> Keystrokes => CollectionsMarshal.AsSpan(s_Keystrokes);

    public static bool IsHeld(Key key) => s_Held.Contains(key);

    /// <summary>Whether the key went down in this frame; a held key does so only once.</summary>
    public static bool WasPressed(Key key)
    {
        foreach (Keystroke stroke in Keystrokes)
            if (stroke.Key == key && !stroke.IsRepeat) return true;
        return false;
    }

    /// <summary>The key that leads back: Esc.</summary>
    public static bool BackPressed => WasPressed(Key.Escape);

    public static void Press(int finger, Vector2 at) => s_Fed.Add(new(Kind.Press, finger, at));
    public static void Move(int finger, Vector2 at) => s_Fed.Add(new(Kind.Move, finger, at));
    public static void Release(int finger, Vector2 at) => s_Fed.Add(new(Kind.Release, finger, at));
    public static void Cancel(int finger) => s_Fed.Add(new(Kind.Cancel, finger, default));
    public static void LeaveWindow() => s_Fed.Add(new(Kind.Leave, Mouse, default));
    public static void TurnWheel(Vector2 amount) => s_FedWheel += amount;
    public static void Type(string text) => s_FedKeystrokes.Add(new(Key.None, KeyModifiers.None, text));
    public static void ReleaseKey(Key key) => s_Held.Remove(key);

    /// <summary>A key that is pressed again without a release counts as a repeat.</summary>
    public static void PressKey(Key key, KeyModifiers modifiers = KeyModifiers.None) =>
        s_FedKeystrokes.Add(new(key, modifiers, IsRepeat: !s_Held.Add(key)));

    /// <summary>The window lost the keyboard and the mouse: nothing may stay pressed for ever.</summary>
    public static void LetGo()
    {
        s_Held.Clear();
        foreach (Touch touch in s_Touches)
            if (!touch.IsOver) Cancel(touch.FingerId);
        // Presses that the game has not seen yet are cancelled as well.
        for (int i = 0, count = s_Fed.Count; i < count; i++)
            if (s_Fed[i].Kind == Kind.Press) Cancel(s_Fed[i].Finger);
    }

    public static void Reset()
    {
        s_Fed.Clear();
        s_Touches.Clear();
        s_Keystrokes.Clear();
        s_FedKeystrokes.Clear();
        s_Held.Clear();
        s_FedWheel = Wheel = PointerPosition = default;
        HasHover = AnyPressBegan = IsPointing = false;
        Pointers.Reset();
    }

    /// <summary>Turns what was fed since the last frame into the state of this one.</summary>
    internal static void Advance()
    {
        s_Touches.RemoveAll(static touch => touch.IsOver);
        foreach (ref Touch touch in CollectionsMarshal.AsSpan(s_Touches))
            touch = touch with { Phase = TouchPhase.Stationary, Movement = default };
        AnyPressBegan = IsPointing = false;

        (s_Fed, s_Left) = (s_Left, s_Fed);
        // Each phase lasts for at least one frame: an event that directly follows a press of this
        // frame waits for the next one, together with all later events of the same finger.
        foreach (Fed fed in s_Left)
            if (IsWaiting(fed.Finger) || !Take(fed)) s_Fed.Add(fed);
        s_Left.Clear();

        (Wheel, s_FedWheel) = (s_FedWheel, default);
        (s_Keystrokes, s_FedKeystrokes) = (s_FedKeystrokes, s_Keystrokes);
        s_FedKeystrokes.Clear();
    }

    static bool IsWaiting(int finger)
    {
        foreach (Fed fed in s_Fed)
            if (fed.Finger == finger) return true;
        return false;
    }

    static int IndexOf(int finger)
    {
        for (int i = 0; i < s_Touches.Count; i++)
            if (s_Touches[i].FingerId == finger) return i;
        return -1;
    }

    /// <summary>Applies an event; false if it has to wait for the next frame.</summary>
    static bool Take(Fed fed)
    {
        int at = IndexOf(fed.Finger);
        if (at >= 0 && (s_Touches[at].IsOver || s_Touches[at].Phase == TouchPhase.Began)) return false;
        if (fed.Kind == Kind.Leave)
        {
            HasHover = false;
            return true;
        }
        if (fed.Kind != Kind.Cancel)
        {
            IsPointing |= fed.Finger != Keys && (fed.Kind == Kind.Press || fed.At != PointerPosition);
            if (fed.Finger == Mouse) HasHover = true;
            if (fed.Finger == Mouse || at <= 0) PointerPosition = fed.At;
        }
        if (at >= 0) s_Touches[at] = Changed(s_Touches[at], fed);
        else if (fed.Kind == Kind.Press)
        {
            s_Touches.Add(new(fed.Finger, TouchPhase.Began, fed.At, default));
            AnyPressBegan = true;
        }
        return true;
    }

    static Touch Changed(Touch touch, Fed fed) => fed.Kind switch
    {
        Kind.Cancel => touch with { Phase = TouchPhase.Canceled },
        Kind.Press => touch,
        _ => touch with
        {
            Phase = fed.Kind == Kind.Release ? TouchPhase.Ended : TouchPhase.Moved,
            Movement = touch.Movement + fed.At - touch.Position,
            Position = fed.At,
        },
    };
}
