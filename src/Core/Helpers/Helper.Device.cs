namespace Tyrmoria.Core;

public static partial class Helper
{
    /// <summary>In megabytes of 1,048,576 bytes.</summary>
    public static double ConvertBytesToMb(ulong bytes) => (float)bytes / 1024f / 1024f;

    /// <summary>The name that the server knows this platform by: everything that is no phone is "Other".</summary>
    public static string GetDevicePlatformName() => "Other";

    /// <summary>Null: a desktop has no id that the game could read.</summary>
    public static string? GetDeviceId() => null;

    public static string GetBuildNumber() => AppInfo.BuildNumber;

    /// <summary>The name that players know a way of signing in by.</summary>
    public static string AuthModeToString(AuthMode mode) => mode switch
    {
        AuthMode.GameCenter => "Game Center",
        AuthMode.GooglePlayGames => "Google Play Games",
        AuthMode.Facebook => "Facebook",
        AuthMode.Apple => "Apple ID",
        AuthMode.Google => "Google",
        AuthMode.Vessor => Localization.Get("castle_key"),
        _ => "",
    };
}
