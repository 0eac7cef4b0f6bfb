using SDL;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The way in which a frame gets into a window.</summary>
abstract unsafe class WindowSurface(SDL_Window* window) : IDisposable
{
    protected SDL_Window* Window { get; } = window;

    public abstract string Description { get; }

    /// <summary>True when showing a frame waits for the screen, so that nobody else needs to.</summary>
    public virtual bool WaitsForScreen => false;

    public abstract void Show(SKPicture picture);

    public abstract void Dispose();
}
