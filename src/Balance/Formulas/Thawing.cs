namespace Tyrmoria.Balance;

/// <summary>A chest of the castle, as the game or the server knows it.</summary>
public interface IFrozenChest
{
    TimeSpan OpenTime { get; }

    /// <summary>None while others thaw before it.</summary>
    DateTime? OpenEnd { get; set; }
}

/// <summary>Chests thaw by themselves, one at a time: nobody has to begin it, or to come back for the next one.</summary>
public static class Thawing
{
    /// <param name="hasChanged">a chest has just come or gone; what can begin by that begins now, and not when the last one was ready</param>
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
