using SDL;

namespace Tyrmoria.Engine;

/// <summary>The way in which a frame gets into a window.</summary>
abstract unsafe class WindowSurface(SDL_Window* window) : IDisposable
{
    protected SDL_Window* Window { get; } = window;

    public abstract string Description { get; }

    /// <summary>Whether showing a frame waits for the screen, so that no other code has to.</summary>
    public virtual bool WaitsForScreen => false;

    /// <summary>Draws the <see cref="Stage"/> and shows it.</summary>
    public abstract void Show();

    /// <summary>Called when the system has lost what was shown, or a part of it.</summary>
    public virtual void ShowAllAgain() { }

    public abstract void Dispose();
}
