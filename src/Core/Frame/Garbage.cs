namespace Tyrmoria.Core;

/// <summary>
/// What was read on the way into a scene is several times as much as what stays of it. The runtime would leave it there for hours,
/// because a game that allocates next to nothing never needs the room.
/// </summary>
public static class Garbage
{
    /// <summary>In bytes: less isn't worth the wait.</summary>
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
