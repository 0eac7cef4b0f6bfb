namespace Tyrmoria.Core;

/// <summary>The only access to the operating system's own services.</summary>
public static class PlatformPlugins
{
    public static IPlatform Current { get; set; } = new QuietPlatform();

    /// <summary>Asks once for consent to the privacy policy; the first button shows it and asks again.</summary>
    public static void ShowPolicyAlert(string policyUrl)
    {
        (string title, string message) = (Localization.Get("policy_alert_title"), Localization.Get("policy_alert_message"));
        // A player who wants to read the policy first gets the page in the browser and the question a second time, but no more often.
        if (!Current.Ask(title, message, Localization.Get("btn_policy"), Localization.Get("btn_policy_agree")))
        {
            OpenUrl(policyUrl);
            Current.ShowAlert(title, message, Localization.Get("btn_policy_agree"));
        }
    }

    public static void ShowAlert(string title, string message, string button) => Current.ShowAlert(title, message, button);

    /// <summary>Shows an alert for code that knows no screens. It appears in the next frame, because that code may be in the middle of starting.</summary>
    public static void TellPlayer(string term, params object?[] values) =>
        FrameLoop.Post(() => ShowAlert(AppInfo.Name, Localization.Format(term, values), Localization.Get("btn_confirm")));

    public static void SetTextToClipboard(string text) => Current.SetClipboardText(text);

    /// <summary>A game server on this machine is reached without any network.</summary>
    public static bool HasInternet() =>
        Current.HasNetwork
            || (Uri.TryCreate(LocalGameState.GetGameServerApiPath(), UriKind.Absolute, out Uri? server) && server.IsLoopback);

    public static string GetDeviceLanguage() => Current.LanguageTag is { Length: > 0 } tag ? tag : "English";

    /// <summary>The store that the game came from. The desktop has none, so the system's name takes its place.</summary>
    public static string GetStoreName() => OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";

    /// <summary>The maximum value if the folder can't be written to: then missing space isn't the problem.</summary>
    public static ulong GetAvailableDiskSpaceBytes()
    {
        try
        {
            Directory.CreateDirectory(DataFolder.Root);
            return (ulong)new DriveInfo(DataFolder.Root).AvailableFreeSpace;
        }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException) { return ulong.MaxValue; }
    }

    /// <summary>Opens web pages only: addresses come from data, and for some of them a desktop would start a program.</summary>
    public static void OpenUrl(string url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out Uri? address) && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp))
            Current.OpenUrl(address.AbsoluteUri);
        else Log.Warning($"No web address, not opened: {url}");
    }

    /// <summary>Opens the player's mail program with a letter ready to send.</summary>
    public static void OpenMail(string address, string subject, string body) =>
        Current.OpenUrl($"mailto:{address}?subject={Helper.EscapeUrl(subject)}&body={Helper.EscapeUrl(body)}");
}
