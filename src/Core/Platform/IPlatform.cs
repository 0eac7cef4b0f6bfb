namespace Tyrmoria.Core;

/// <summary>
/// The services of the operating system other than files and network. The engine implements them with its window. Without a window,
/// <see cref="QuietPlatform"/> is used.
/// </summary>
public interface IPlatform
{
    void ShowAlert(string title, string message, string button);

    /// <summary>A question with two buttons; true for the second one.</summary>
    bool Ask(string title, string message, string firstButton, string secondButton);

    void SetClipboardText(string text);

    /// <summary>Opens an address outside of the game, in the browser or the mail program.</summary>
    void OpenUrl(string url);

    /// <summary>Shows a reminder of the system while the game runs in the background.</summary>
    void Notify(string title, string message);

    /// <summary>True if there is any network. Only a request can tell whether it leads to the internet.</summary>
    bool HasNetwork { get; }

    /// <summary>As systems name languages: "pt-BR", "zh-Hant-TW". Empty when the system does not tell.</summary>
    string LanguageTag { get; }

    DeviceDescription Device { get; }
}

/// <summary>The machine, as error reports describe it.</summary>
public sealed record DeviceDescription(string Model, string OperatingSystem, string GraphicsVendor,
    string GraphicsName, string GraphicsApi, int GraphicsApiNumber, int MemoryMb);
