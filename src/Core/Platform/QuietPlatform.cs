using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Tyrmoria.Core;

/// <summary>For tools, tests and the time before there is a window: alerts go to the log, questions get the first answer.</summary>
public class QuietPlatform : IPlatform
{
    public string ClipboardText { get; private set; } = "";

    public virtual void ShowAlert(string title, string message, string button) => Log.Warning($"{title}: {message}");

    public virtual bool Ask(string title, string message, string firstButton, string secondButton)
    {
        Log.Info($"{title}: {message}");
        return false;
    }

    public virtual void SetClipboardText(string text) => ClipboardText = text;
    public virtual void OpenUrl(string url) => Log.Info($"Would open {url}");
    public virtual void Notify(string title, string message) => Log.Info($"{title}: {message}");

    public virtual bool HasNetwork => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>"C" and "POSIX" are names of no language.</summary>
    public virtual string LanguageTag =>
        (Environment.GetEnvironmentVariable("LANG") ?? "").Split('.')[0] is var tag and not ("C" or "POSIX") ? tag.Replace('_', '-') : "";

    public virtual DeviceDescription Device { get; } = new(
        RuntimeInformation.OSArchitecture.ToString(), RuntimeInformation.OSDescription, "", "", "", 0,
        (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20));
}
