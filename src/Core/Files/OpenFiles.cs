using System.Runtime.InteropServices;

namespace Tyrmoria.Core;

/// <summary>
/// .NET keeps each library open that it has read. Where the system allows a program few open files, it ends in the middle of anything, so that is told
/// before anything has begun.
/// </summary>
public static partial class OpenFiles
{
    /// <summary>The game plays with 224.</summary>
    const ulong Needed = 256;

    static int Kind => OperatingSystem.IsMacOS() ? 8 : 7;

    /// <summary>What the player has to know; none where there are enough.</summary>
    public static string? Complaint()
    {
        if (OperatingSystem.IsWindows() || GetLimit(Kind, out Limits limits) != 0 || limits.Now >= Needed) return null;
        return $"Tyrmoria needs {Needed} open files, and this system allows it {limits.Now} (see 'ulimit -n')";
    }

    [StructLayout(LayoutKind.Sequential)]
    struct Limits
    {
        public ulong Now, Highest;
    }

    [LibraryImport("libc", EntryPoint = "getrlimit")]
    private static partial int GetLimit(int kind, out Limits limits);
}
