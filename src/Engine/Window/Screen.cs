namespace Tyrmoria.Engine;

/// <summary>The picture that the player sees, in its own pixels; (0, 0) is its upper left corner.</summary>
public static class Screen
{
    public static int Width { get; private set; } = (int)Measures.ScreenWidth;
    public static int Height { get; private set; } = (int)Measures.ScreenHeight;

    public static event Action? Resized;

    /// <summary>The picture fills the screen, without a frame around it.</summary>
    public static bool IsFull { get; private set; }

    public static event Action? FullChanged;

    /// <summary>Set by the window; without one nothing can be filled.</summary>
    internal static Func<bool, bool>? Fill { private get; set; }

    public static bool CanBeFull => Fill is not null;

    public static void ShowFull(bool isFull)
    {
        if (isFull == IsFull || Fill?.Invoke(isFull) != true) return;
        IsFull = isFull;
        FullChanged?.Invoke();
    }

    /// <summary>Called by whoever shows the picture: the window, or the host that draws without one.</summary>
    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width == Width && height == Height)) return;
        Width = width;
        Height = height;
        foreach (Action listener in Delegate.EnumerateInvocationList(Resized)) FrameLoop.Guard(listener, "A new size of the window");
    }
}
