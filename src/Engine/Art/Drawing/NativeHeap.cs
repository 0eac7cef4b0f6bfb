using System.Runtime.InteropServices;

namespace Tyrmoria.Engine;

/// <summary>Native memory of the pictures. On Linux the C library keeps freed memory unless it is told to return it to the system.</summary>
static partial class NativeHeap
{
    /// <summary>
    /// Allocations from this size on go back to the system as soon as they are freed.
    /// A band of the window needs less, so drawing a frame is not affected.
    /// </summary>
    const int Large = 1 << 20;

    const int MmapThreshold = -3, DontNeed = 4;

    /// <summary>Returns freed memory to the system: that of large pictures, such as a battlefield's, at once, that of small ones between two scenes.</summary>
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

    /// <summary>Returns whole pages to the system. Their addresses stay reserved, and they are zero when they are used again.</summary>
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
