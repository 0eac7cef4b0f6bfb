using System.Numerics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>
/// Shows a message before the game's own screens can, or while nothing else may happen. It is drawn with the
/// game's fonts, because the message boxes of many systems have no letters for Russian or Japanese.
/// </summary>
static unsafe class MessageWindow
{
    const int WaitMilliseconds = 100;

    /// <summary>Whether a message is shown. The game's own window must not draw meanwhile, even if the system asks it to.</summary>
    public static bool IsOpen { get; private set; }

    /// <summary>Set when the program is told to end: the message closes then, because there may be no player to press a button.</summary>
    public static volatile bool IsOver;

    /// <summary>The number of the button that was pressed; -1 when it was closed without one, and null when there can be no window.</summary>
    public static int? Ask(string title, string message, params ReadOnlySpan<string> buttons)
    {
        using MessageSheet sheet = new(title, message, buttons);
        SDL_Window* drawnBefore = SDL_GL_GetCurrentWindow();
        SDL_GLContextState* contextBefore = SDL_GL_GetCurrentContext();
        SDL_Window* window = SDL_CreateWindow(title, MessageSheet.Width, sheet.Height, SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        if (window is null) return null;
        IsOpen = true;
        List<SDL_Event> others = [];
        try
        {
            SDL_RaiseWindow(window);
            return Run(window, sheet, others);
        }
        finally
        {
            IsOpen = false;
            SDL_DestroyWindow(window);
            if (contextBefore is not null) SDL_GL_MakeCurrent(drawnBefore, contextBefore);
            foreach (SDL_Event e in others) SDL_PushEvent(&e);
        }
    }

    /// <param name="others">receives the events for the game's own window</param>
    static int? Run(SDL_Window* window, MessageSheet sheet, List<SDL_Event> others)
    {
        SDL_WindowID id = SDL_GetWindowID(window);
        while (!IsOver)
        {
            if (!Show(window, sheet)) return null;
            SDL_Event e;
            if (!SDL_WaitEventTimeout(&e, WaitMilliseconds)) continue;
            do
            {
                if (e.Type == SDL_EventType.SDL_EVENT_QUIT) others.Add(e);
                if (e.Type == SDL_EventType.SDL_EVENT_QUIT || e.Type == SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED && e.window.windowID == id) return -1;
                if (IsForWindow(e.Type) && e.window.windowID != id) others.Add(e);
                else if (Take(e, id, sheet) is { } answer) return answer;
            }
            while (SDL_PollEvent(&e));
        }
        return -1;
    }

    static bool IsForWindow(SDL_EventType type) => type is >= SDL_EventType.SDL_EVENT_WINDOW_FIRST and <= SDL_EventType.SDL_EVENT_WINDOW_LAST;

    static int? Take(in SDL_Event e, SDL_WindowID id, MessageSheet sheet)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.windowID == id: sheet.Chosen = sheet.At(new Vector2(e.motion.x, e.motion.y)); break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.windowID == id:
                (sheet.Chosen, sheet.IsPressed) = (sheet.At(new Vector2(e.button.x, e.button.y)), true);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.windowID == id:
                bool isMeant = sheet.IsPressed && sheet.Chosen >= 0 && sheet.At(new Vector2(e.button.x, e.button.y)) == sheet.Chosen;
                sheet.IsPressed = false;
                if (isMeant) return sheet.Chosen;
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when e.key.windowID == id && !e.key.repeat:
                switch (WindowKeys.KeyOf(e.key))
                {
                    case Key.Escape: return -1;
                    case Key.Enter or Key.Space when sheet.Chosen >= 0 || sheet.Count == 1: return Math.Max(0, sheet.Chosen);
                    case Key.Tab or Key.Right or Key.Down: sheet.Chosen = (sheet.Chosen + 1) % sheet.Count; break;
                    case Key.Left or Key.Up: sheet.Chosen = (Math.Max(0, sheet.Chosen) + sheet.Count - 1) % sheet.Count; break;
                }
                break;
        }
        return null;
    }

    /// <summary>Draws the window. It has few pixels, so they are always painted completely and then converted to the system's format.</summary>
    static bool Show(SDL_Window* window, MessageSheet sheet)
    {
        SDL_Surface* surface = SDL_GetWindowSurface(window);
        if (surface is null) return false;
        using SKBitmap picture = new(new SKImageInfo(surface->w, surface->h, SKColorType.Bgra8888, SKAlphaType.Premul));
        using (SKCanvas canvas = new(picture))
        {
            canvas.Scale((float)surface->w / MessageSheet.Width);
            sheet.Draw(canvas);
        }
        SDL_ConvertPixels(surface->w, surface->h, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, picture.GetPixels(), picture.RowBytes,
            surface->format, surface->pixels, surface->pitch);
        return SDL_UpdateWindowSurface(window);
    }
}
