namespace Tyrmoria.Engine;

/// <summary>The keys that the game asks for by name; everything else arrives as text.</summary>
public enum Key
{
    None, Escape, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown, Space,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Number1, Number2, Number3, Number4, Number5,
}

[Flags]
public enum KeyModifiers
{
    None = 0,
    Shift = 1,
    /// <summary>The key of the usual shortcuts: Ctrl, or Command where the system uses that.</summary>
    Command = 2,
    Alt = 4,
}

/// <summary>A key pressed (or repeated while held), or a piece of text that the system's text input made of several.</summary>
public readonly record struct Keystroke(Key Key, KeyModifiers Modifiers, string? Text = null, bool IsRepeat = false);
