namespace Tyrmoria.Balance;

/// <summary>What grows or comes back while time passes, and what it costs not to wait.</summary>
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

    /// <summary>Experience that the account needs for its next level; at the highest one no amount is enough.</summary>
    public static int CalculateAccountExp(int level, GlobalData global) =>
        level >= global.MaxAccountLevel ? int.MaxValue : level * global.LevelingAccountMultiplier;
}
