using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer;

/// <summary>How often something was used since its timer came round for the last time. The client counts from the same moment.</summary>
public sealed class Uses
{
    public int Count { get; set; }
    public DateTime Last { get; set; }

    public int Since(string timer, DateTime now) => Helper.ParseGameTimer(timer, Last) > now ? Count : 0;

    public void Add(string timer, DateTime now)
    {
        Count = Since(timer, now) + 1;
        Last = now;
    }
}
