using System.Runtime.InteropServices;

namespace Tyrmoria.Engine;

/// <summary>The memory of pictures. On Linux the system's library keeps what was freed unless it is told not to.</summary>
static partial class NativeHeap
{
    /// <summary>More than a band of the window needs, so that nothing of a single frame is affected.</summary>
    const int Large = 1 << 20;

    const int MmapThreshold = -3, DontNeed = 4;

    /// <summary>A battlefield's pictures go back at once, whatever is left of the small ones between two scenes.</summary>
    public static void GiveBackWhatIsFree()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = SetOption(MmapThreshold, Large);
            Scenes.ActiveChanged += static name => Task.Run(static () =>
            {
                _ = Trim(0);
                PixelRoom.GiveBackGaps();
            });
        }
        catch (Exception fault) when (fault is DllNotFoundException or EntryPointNotFoundException) { }
    }

    /// <summary>They stay reserved, and are empty when they are written to again.</summary>
    internal static void GiveBackPages(nint at, long size)
    {
        nint page = Environment.SystemPageSize, first = (at + page - 1) / page * page, end = (at + (nint)size) / page * page;
        if (end > first) _ = Advise(first, (nuint)(end - first), DontNeed);
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint keep);

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nint at, nuint size, int advice);
}
