using System.Runtime.InteropServices;

namespace Tyrmoria.Engine;

/// <summary>The memory of pictures that do not lie in the <see cref="PixelRoom"/>.</summary>
static partial class NativeHeap
{
    /// <summary>More than a band of the window needs, so that nothing of a single frame is affected.</summary>
    const int Large = 1 << 20;

    const int MmapThreshold = -3;

    /// <summary>
    /// A battlefield's pictures go back to the system when the battle is over. The system's library on Linux would learn from
    /// the first of them to keep such pieces for itself, for each thread some.
    /// </summary>
    public static void GiveBackLargePieces()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = SetOption(MmapThreshold, Large); }
        catch (Exception fault) when (fault is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
