using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>The operating system's clipboard and browser, and windows for a few words, once there is a window.</summary>
sealed unsafe class SystemPlatform(SDL_Window* window, string graphics) : QuietPlatform
{
    public override void ShowAlert(string title, string message, string button) => Show(title, message, button);

    public override bool Ask(string title, string message, string firstButton, string secondButton) => Show(title, message, firstButton, secondButton) == 1;

    public override void SetClipboardText(string text) => SDL_SetClipboardText(text);

    public override void OpenUrl(string url)
    {
        if (!SDL_OpenURL(url)) Log.Warning($"The system does not open addresses ({SDL_GetError()})");
    }

    /// <summary>Flashes the window in the taskbar, and shows the text in its title until the player is back.</summary>
    public override void Notify(string title, string message)
    {
        SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
        SDL_SetWindowTitle(window, $"{title}: {message}");
        FrameLoop.FocusChanged += Restore;

        void Restore(bool focused)
        {
            if (!focused) return;
            FrameLoop.FocusChanged -= Restore;
            SDL_SetWindowTitle(window, AppInfo.Name);
        }
    }

    public override string LanguageTag
    {
        get
        {
            int count;
            SDL_Locale** locales = SDL_GetPreferredLocales(&count);
            if (locales is null) return base.LanguageTag;
            string tag = count == 0 ? base.LanguageTag
                : $"{Marshal.PtrToStringUTF8((nint)locales[0]->language)}-{Marshal.PtrToStringUTF8((nint)locales[0]->country)}".TrimEnd('-');
            SDL_free(locales);
            return tag;
        }
    }

    public override DeviceDescription Device => base.Device with { GraphicsApi = graphics, MemoryMb = SDL_GetSystemRAM() };

    /// <summary>The number of the button that was pressed, or -1 when the window was closed without one.</summary>
    static int Show(string title, string message, params ReadOnlySpan<string> buttons)
    {
        int? pressed = MessageWindow.Ask(title, message, buttons);
        // Keys and buttons that were held when the message opened were released there, and the game hasn't noticed it.
        InputState.LetGo();
        if (pressed is null) Log.Warning($"{title}: {message} ({SDL_GetError()})");
        return pressed ?? -1;
    }
}
