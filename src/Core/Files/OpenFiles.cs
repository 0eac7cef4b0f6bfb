using System.Runtime.InteropServices;
using System.Text;

namespace Tyrmoria.Core;

/// <summary>
/// .NET keeps each library that it has loaded open. If the system allows a program only a few open files, the game could crash at any moment, so it checks
/// the limit before it starts.
/// </summary>
public static partial class OpenFiles
{
    /// <summary>The game runs with 224.</summary>
    const ulong Needed = 256;

    static int Kind => OperatingSystem.IsMacOS() ? 8 : 7;

    /// <summary>If the limit is too low, a message in the terminal tells the player.</summary>
    public static unsafe bool AreEnough()
    {
        if (OperatingSystem.IsWindows() || GetLimit(Kind, out Limits limits) != 0 || limits.Now >= Needed) return true;
        byte[] words = Encoding.UTF8.GetBytes($"Error: Tyrmoria needs {Needed} open files, and this system allows it {limits.Now} (see 'ulimit -n')\n");
        // The log can't be used here: it would have to open files itself.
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
