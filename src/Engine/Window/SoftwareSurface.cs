using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>Draws with the CPU alone. Slower, but it works on every machine that can show a window.</summary>
sealed unsafe class SoftwareSurface : WindowSurface
{
    /// <summary>The whole window is painted again after this many frames: traces miss some changes, such as a drawing that has just been read.</summary>
    const int WholeAgain = 30;

    readonly BandPainter m_Painter = new();
    readonly List<SDL_Rect> m_Boxes = [];
    Patches m_Changed = new(0, 0);
    SKBitmap? m_Own;
    int m_Frames;

    public SoftwareSurface(SDL_Window* window) : base(window)
    {
        PixelCopy.AlsoInMotion = true;
        // On X11 the finished picture would go through OpenGL once more, which takes longer than drawing it.
        if (SDL_GetCurrentVideoDriver() == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
    }

    public override string Description => "software";

    public override void Show()
    {
        // The system gives a new surface after each change of the window's size.
        SDL_Surface* surface = SDL_GetWindowSurface(Window);
        if (surface is null) return;
        if (surface->format is not (SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888))
        {
            using SKPicture whole = Stage.Record();
            PaintAndConvert(whole, surface);
            SDL_UpdateWindowSurface(Window);
            return;
        }
        if (!m_Changed.Fit(surface->w, surface->h)) m_Changed = new(surface->w, surface->h);
        using SKPicture picture = Stage.Record(m_Changed);
        if (m_Frames++ % WholeAgain == 0) m_Changed.AddAll();
        m_Painter.Paint(picture, surface->pixels, surface->w, surface->h, surface->pitch, m_Changed);
        Update();
    }

    public override void ShowAllAgain() => m_Frames = 0;

    /// <summary>Shows only the parts that have changed.</summary>
    void Update()
    {
        m_Boxes.Clear();
        foreach (SKRectI box in m_Changed.Boxes) m_Boxes.Add(new SDL_Rect { x = box.Left, y = box.Top, w = box.Width, h = box.Height });
        fixed (SDL_Rect* boxes = CollectionsMarshal.AsSpan(m_Boxes))
            if (m_Boxes.Count > 0) SDL_UpdateWindowSurfaceRects(Window, boxes, m_Boxes.Count);
    }

    /// <summary>Paints into a bitmap of its own and converts that, for screens with another pixel format.</summary>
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
