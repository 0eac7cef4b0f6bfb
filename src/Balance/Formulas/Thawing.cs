namespace Tyrmoria.Balance;

/// <summary>A chest of the castle, as the client or the server stores it.</summary>
public interface IFrozenChest
{
    TimeSpan OpenTime { get; }

    /// <summary>When the chest can be opened; null while others thaw before it.</summary>
    DateTime? OpenEnd { get; set; }
}

/// <summary>Chests thaw by themselves, one at a time: the player doesn't have to start each one.</summary>
public static class Thawing
{
    /// <param name="hasChanged">whether a chest has just been added or removed; if so, a chest
    /// that can start now starts now, not at the time when the last one was ready</param>
    public static void GoOn(IReadOnlyCollection<IFrozenChest> chests, DateTime now, bool hasChanged = false)
    {
        DateTime free = chests.Select(static chest => chest.OpenEnd ?? default).Append(hasChanged ? now : default).Max();
        if (free == default) free = now;
        foreach (IFrozenChest chest in chests.Where(static chest => chest.OpenEnd is null))
        {
            if (free > now) return;
            free += chest.OpenTime;
            chest.OpenEnd = free;
        }
    }
}
