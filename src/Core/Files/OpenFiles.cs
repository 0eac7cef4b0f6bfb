using System.Runtime.InteropServices;
using System.Text;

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

    /// <summary>When they aren't, the player reads it where the program was started.</summary>
    public static unsafe bool AreEnough()
    {
        if (OperatingSystem.IsWindows() || GetLimit(Kind, out Limits limits) != 0 || limits.Now >= Needed) return true;
        byte[] words = Encoding.UTF8.GetBytes($"Error: Tyrmoria needs {Needed} open files, and this system allows it {limits.Now} (see 'ulimit -n')\n");
        // The log would need files itself that can't be opened any more.
        fixed (byte* first = words) Write(2, first, words.Length);
        return false;
    }

    [StructLayout(LayoutKind.Sequential)]
    struct Limits
    {
        public ulong Now, Highest;
    }

    [LibraryImport("libc", EntryPoint = "getrlimit")]
    private static partial int GetLimit(int kind, out Limits limits);

    [LibraryImport("libc", EntryPoint = "write")]
    private static unsafe partial nint Write(int file, byte* bytes, nint count);
}
