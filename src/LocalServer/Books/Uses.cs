namespace Tyrmoria.LocalServer;

/// <summary>The timers of the balance, which say when something begins anew.</summary>
static class Timers
{
    /// <summary>Whether the timer has expired since the given time. For something that never began (<c>default</c>) it always has.</summary>
    public static bool HasPassed(string timer, DateTime since, DateTime now) => since == default || Helper.ParseGameTimer(timer, since) <= now;
}

/// <summary>How often something was used since its timer last expired. The client counts from the same moment.</summary>
public sealed class Uses
{
    public int Count { get; set; }
    public DateTime Last { get; set; }

    public int Since(string timer, DateTime now) => Timers.HasPassed(timer, Last, now) ? 0 : Count;

    public void Add(string timer, DateTime now)
    {
        Count = Since(timer, now) + 1;
        // A late call for yesterday must not set the time back: today's count would begin anew.
        if (now > Last) Last = now;
    }

    /// <summary>Takes back one use that had no effect.</summary>
    public void TakeBack() => Count = Math.Max(0, Count - 1);
}
