using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

sealed unsafe class WindowText(SDL_Window* window) : ISystemText
{
    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public void ShowTextInput(SKRect? place)
    {
        if (place is not { } at) { SDL_StopTextInput(window); return; }
        float density = Math.Max(SDL_GetWindowPixelDensity(window), 0.1f);
        SDL_Rect area = new() { x = (int)(at.Left / density), y = (int)(at.Top / density), w = (int)(at.Width / density), h = (int)(at.Height / density) };
        SDL_SetTextInputArea(window, &area, 0);
        SDL_StartTextInput(window);
    }
}
