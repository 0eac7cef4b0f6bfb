using System.Globalization;
using System.Reflection;

namespace Tyrmoria.Core;

/// <summary>The name and the version of this build.</summary>
public static class AppInfo
{
    static readonly Version s_Version = typeof(AppInfo).Assembly.GetName().Version!;

    public const string Name = "Tyrmoria";
    public const string Identifier = "tyrmoria.desktop";
    public static string Version { get; } = s_Version.ToString(3);
    /// <summary>The fourth number of the version, which only packaged builds have.</summary>
    public static string BuildNumber { get; } = s_Version.Revision.ToString(CultureInfo.InvariantCulture);
}
