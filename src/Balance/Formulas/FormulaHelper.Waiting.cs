namespace Tyrmoria.Balance;

/// <summary>What comes back while time passes, and what it costs not to wait.</summary>
public static partial class FormulaHelper
{
    /// <summary>Crystals for each started ten minutes.</summary>
    public static int CalculateInstantOpenPrice(TimeSpan left, GlobalData global) =>
        left <= TimeSpan.Zero ? 0 : global.LootboxUnpackAccelerateCost * (int)MathF.Ceiling((float)left.TotalMinutes / 10);

    /// <summary>Crystals in the mine, so long after it was emptied.</summary>
    public static int CalculateMineOutput(MineLevelData? level, TimeSpan since)
    {
        if (level is null || level.ProduceTime <= 0 || since <= TimeSpan.Zero) return 0;
        return (int)Math.Min(level.GemsPerTick * Math.Floor(since.TotalSeconds / level.ProduceTime), level.GemsStorageCapacity);
    }

    /// <summary>How often the mine has brought crystals up for so many of them.</summary>
    public static int CalculateMineTicks(MineLevelData level, int crystals) => crystals / Math.Max(1, level.GemsPerTick);

    /// <summary>From when crystals gather after some were collected. The running tick goes on, unless the store was full: what didn't fit is lost.</summary>
    public static DateTime CalculateMineStart(MineLevelData level, int collected, DateTime since, DateTime now) =>
        collected >= level.GemsStorageCapacity ? now : since.AddSeconds(CalculateMineTicks(level, collected) * level.ProduceTime);

    /// <summary>The energy that whole hours have brought back.</summary>
    public static int CalculateTowerEnergy(int energy, TimeSpan since, TowerData tower)
    {
        if (energy >= tower.MaxEnergy || since <= TimeSpan.Zero) return 0;
        return (int)Math.Min(tower.EnergyRegenPerHour * Math.Floor(since.TotalHours), tower.MaxEnergy - energy);
    }

    /// <summary>From which the tower's energy is counted, so that more comes whenever a clock strikes.</summary>
    public static DateTime FullHour(DateTime time) => new(time.Ticks - time.Ticks % TimeSpan.TicksPerHour, time.Kind);

    /// <summary>The arena tickets that have come back, also those that there is no room for.</summary>
    public static int CalculateArenaTickets(int tickets, TimeSpan since, PvPData arena)
    {
        if (tickets >= arena.PvpTicketsAmount || since <= TimeSpan.Zero || arena.TicketGenerateTime <= 0) return 0;
        return (int)MathF.Floor((float)since.TotalSeconds / arena.TicketGenerateTime);
    }

    /// <summary>The tickets that are there now, and since when the next one is on its way: the time that has run towards it is kept.</summary>
    public static (int Tickets, DateTime Since) CountArenaTickets(int tickets, DateTime since, DateTime now, PvPData arena)
    {
        int back = CalculateArenaTickets(tickets, now - since, arena);
        tickets = Math.Min(tickets + back, arena.PvpTicketsAmount);
        return (tickets, tickets >= arena.PvpTicketsAmount ? now : since.AddSeconds(arena.TicketGenerateTime * back));
    }

    /// <summary>Whether a siege or a season is on: not yet in its first moment, still in its last.</summary>
    public static bool IsRunning(DateTime start, DateTime end, DateTime now) => start < now && now <= end;
}
