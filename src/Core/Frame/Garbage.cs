namespace Tyrmoria.Core;

/// <summary>
/// Loading a scene needs several times as much memory as the scene itself. The runtime would keep the rest for hours, because a game that allocates next to
/// nothing never triggers a garbage collection.
/// </summary>
public static class Garbage
{
    /// <summary>In bytes: if less was allocated since the last time, a collection isn't worth the wait.</summary>
    const long Worth = 12 << 20;

    static long s_Allocated;

    /// <summary>Gives the memory back to the system. Takes about a frame, so it belongs where the player sees nothing move.</summary>
    public static void ClearUnseen()
    {
        long allocated = GC.GetTotalAllocatedBytes();
        if (allocated - s_Allocated < Worth) return;
        s_Allocated = allocated;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }
}
