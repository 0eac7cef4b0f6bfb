namespace Tyrmoria.Balance;

/// <summary>Formulas for what regenerates over time, and for the price of not waiting.</summary>
public static partial class FormulaHelper
{
    /// <summary>Crystals for each started ten minutes.</summary>
    public static int CalculateInstantOpenPrice(TimeSpan left, GlobalData global) =>
        left <= TimeSpan.Zero ? 0 : global.LootboxUnpackAccelerateCost * (int)MathF.Ceiling((float)left.TotalMinutes / 10);

    /// <summary>The crystals in the mine, by the time since it was emptied.</summary>
    public static int CalculateMineOutput(MineLevelData? level, TimeSpan since)
    {
        if (level is null || level.ProduceTime <= 0 || since <= TimeSpan.Zero) return 0;
        return (int)Math.Min(level.GemsPerTick * Math.Floor(since.TotalSeconds / level.ProduceTime), level.GemsStorageCapacity);
    }

    /// <summary>The number of ticks in which the mine has produced these crystals.</summary>
    public static int CalculateMineTicks(MineLevelData level, int crystals) => crystals / Math.Max(1, level.GemsPerTick);

    /// <summary>
    /// The time from which production counts after crystals were collected. The running tick goes on, unless the store was full: what didn't fit is lost.
    /// </summary>
    public static DateTime CalculateMineStart(MineLevelData level, int collected, DateTime since, DateTime now) =>
        collected >= level.GemsStorageCapacity ? now : since.AddSeconds(CalculateMineTicks(level, collected) * level.ProduceTime);

    /// <summary>The energy regained since a time. Only whole hours count.</summary>
    public static int CalculateTowerEnergy(int energy, TimeSpan since, TowerData tower)
    {
        if (energy >= tower.MaxEnergy || since <= TimeSpan.Zero) return 0;
        return (int)Math.Min(tower.EnergyRegenPerHour * Math.Floor(since.TotalHours), tower.MaxEnergy - energy);
    }

    /// <summary>The start of the hour. The tower's energy is counted from there, so that it grows at every full hour.</summary>
    public static DateTime FullHour(DateTime time) => new(time.Ticks - time.Ticks % TimeSpan.TicksPerHour, time.Kind);

    /// <summary>The number of arena tickets that have come back, including those that exceed the limit.</summary>
    public static int CalculateArenaTickets(int tickets, TimeSpan since, PvPData arena)
    {
        if (tickets >= arena.PvpTicketsAmount || since <= TimeSpan.Zero || arena.TicketGenerateTime <= 0) return 0;
        return (int)MathF.Floor((float)since.TotalSeconds / arena.TicketGenerateTime);
    }

    /// <summary>The current number of tickets, and the time from which the next one is counted: the time that has already run towards it is kept.</summary>
    public static (int Tickets, DateTime Since) CountArenaTickets(int tickets, DateTime since, DateTime now, PvPData arena)
    {
        int back = CalculateArenaTickets(tickets, now - since, arena);
        tickets = Math.Min(tickets + back, arena.PvpTicketsAmount);
        return (tickets, tickets >= arena.PvpTicketsAmount ? now : since.AddSeconds(arena.TicketGenerateTime * back));
    }

    /// <summary>Whether a siege or a season is running. The start itself is excluded, the end included.</summary>
    public static bool IsRunning(DateTime start, DateTime end, DateTime now) => start < now && now <= end;
}
