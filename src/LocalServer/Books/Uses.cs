namespace Tyrmoria.LocalServer;

/// <summary>The schedules of the balance, by which things begin anew.</summary>
static class Timers
{
    /// <summary>Whether the timer has come round since then. What never began is always over.</summary>
    public static bool HasPassed(string timer, DateTime since, DateTime now) => since == default || Helper.ParseGameTimer(timer, since) <= now;
}

/// <summary>How often something was used since its timer came round for the last time. The client counts from the same moment.</summary>
public sealed class Uses
{
    public int Count { get; set; }
    public DateTime Last { get; set; }

    public int Since(string timer, DateTime now) => Timers.HasPassed(timer, Last, now) ? 0 : Count;

    public void Add(string timer, DateTime now)
    {
        Count = Since(timer, now) + 1;
        // A press of yesterday that comes late doesn't make today begin anew.
        if (now > Last) Last = now;
    }

    /// <summary>One of them came to nothing.</summary>
    public void TakeBack() => Count = Math.Max(0, Count - 1);
}
