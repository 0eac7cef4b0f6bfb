using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>Draws with the processor alone. Slower, but it works on every machine that can show a window.</summary>
sealed unsafe class SoftwareSurface : WindowSurface
{
    readonly BandPainter m_Painter = new();
    SKBitmap? m_Own;

    public SoftwareSurface(SDL_Window* window) : base(window)
    {
        PixelCopy.AlsoInMotion = true;
        // There the finished picture would go through OpenGL once more, which takes longer than drawing it.
        if (SDL_GetCurrentVideoDriver() == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
    }

    public override string Description => "software";

    public override void Show()
    {
        // The system gives a new surface after each change of the window's size.
        SDL_Surface* surface = SDL_GetWindowSurface(Window);
        if (surface is null) return;
        using SKPicture picture = Stage.Record();
        if (surface->format is SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888)
            m_Painter.Paint(picture, surface->pixels, surface->w, surface->h, surface->pitch);
        else PaintAndConvert(picture, surface);
        SDL_UpdateWindowSurface(Window);
    }

    /// <summary>Screens with other pixels than ours get a copy.</summary>
    void PaintAndConvert(SKPicture picture, SDL_Surface* surface)
    {
        if (m_Own is null || m_Own.Width != surface->w || m_Own.Height != surface->h)
        {
            m_Own?.Dispose();
            m_Own = new(new SKImageInfo(surface->w, surface->h, SKColorType.Bgra8888, SKAlphaType.Premul));
        }
        m_Painter.Paint(picture, m_Own.GetPixels(), m_Own.Width, m_Own.Height, m_Own.RowBytes);
        SDL_ConvertPixels(surface->w, surface->h, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, m_Own.GetPixels(), m_Own.RowBytes,
            surface->format, surface->pixels, surface->pitch);
    }

    public override void Dispose()
    {
        PixelCopy.AlsoInMotion = false;
        m_Painter.Dispose();
        m_Own?.Dispose();
    }
}
