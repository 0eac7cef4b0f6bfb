namespace Tyrmoria.Engine;

/// <summary>The picture that the player sees, in its own pixels; (0, 0) is its upper left corner.</summary>
public static class Screen
{
    public static int Width { get; private set; } = (int)Measures.ScreenWidth;
    public static int Height { get; private set; } = (int)Measures.ScreenHeight;

    public static event Action? Resized;

    /// <summary>Whether the picture fills the whole screen, without a window frame around it.</summary>
    public static bool IsFull { get; private set; }

    public static event Action? FullChanged;

    /// <summary>Switches the full screen on or off and returns whether that has worked. Set by the window; null without one.</summary>
    internal static Func<bool, bool>? Fill { private get; set; }

    public static bool CanBeFull => Fill is not null;

    public static void ShowFull(bool isFull)
    {
        if (isFull == IsFull || Fill?.Invoke(isFull) != true) return;
        IsFull = isFull;
        FullChanged?.Invoke();
    }

    /// <summary>Called by the window, or by the host that draws without one.</summary>
    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width == Width && height == Height)) return;
        Width = width;
        Height = height;
        foreach (Action listener in Delegate.EnumerateInvocationList(Resized)) FrameLoop.Guard(listener, "A new size of the window");
    }
}
