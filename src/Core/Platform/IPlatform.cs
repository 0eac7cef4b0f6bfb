namespace Tyrmoria.Core;

/// <summary>
/// What the operating system offers beside files and network. The engine has it with a window; without one
/// <see cref="QuietPlatform"/> stands in.
/// </summary>
public interface IPlatform
{
    void ShowAlert(string title, string message, string button);

    /// <summary>A question with two buttons; true for the second one.</summary>
    bool Ask(string title, string message, string firstButton, string secondButton);

    void SetClipboardText(string text);

    /// <summary>Leads out of the game, into the browser or the mail program.</summary>
    void OpenUrl(string url);

    /// <summary>Shows a reminder of the system while the game runs in the background.</summary>
    void Notify(string title, string message);

    /// <summary>Some network is there; whether it leads anywhere, only a call can tell.</summary>
    bool HasNetwork { get; }

    /// <summary>As systems name languages: "pt-BR", "zh-Hant-TW". Empty when the system does not tell.</summary>
    string LanguageTag { get; }

    DeviceDescription Device { get; }
}

/// <summary>The machine, as error reports describe it.</summary>
public sealed record DeviceDescription(string Model, string OperatingSystem, string GraphicsVendor,
    string GraphicsName, string GraphicsApi, int GraphicsApiNumber, int MemoryMb);
