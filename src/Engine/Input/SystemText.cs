using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>What only the system can do for texts: its text input and its clipboard. Without a window the game has a clipboard of its own.</summary>
public interface ISystemText
{
    string Clipboard { get; set; }

    /// <summary>Starts the text input beside this place of the screen, or ends it.</summary>
    void ShowTextInput(SKRect? place);
}

public static class SystemText
{
    sealed class OwnText : ISystemText
    {
        public string Clipboard { get; set; } = "";
        public void ShowTextInput(SKRect? place) { }
    }

    internal static ISystemText System { get; set; } = new OwnText();

    public static string Clipboard
    {
        get => System.Clipboard;
        set => System.Clipboard = value;
    }

    public static bool IsInputShown { get; private set; }

    /// <summary>Texts arrive as <see cref="InputState.Keystrokes"/> from now on.</summary>
    public static void StartInput(SKRect place)
    {
        IsInputShown = true;
        System.ShowTextInput(place);
    }

    public static void StopInput()
    {
        if (!IsInputShown) return;
        IsInputShown = false;
        System.ShowTextInput(null);
    }
}
