namespace Tyrmoria.Balance;

/// <summary>
/// Enemies get weaker ("careless") when the player has won no new mission since yesterday, and weaker still with each further day. So each evening there is a
/// mission that can be won, however badly the player's heroes suit its enemies. No table of levels could promise that to every player.
/// </summary>
public static class CarelessEnemies
{
    /// <summary>The levels that enemies lose each evening.</summary>
    const int Each = 2;

    /// <summary>Enemies below this level stay as they are. Above it, they can lose at most one level for every seven.</summary>
    const int Beginners = 10, LevelsForOne = 7;

    /// <summary>An evening may begin this much earlier than the last one, because players don't come at the same minute each day.</summary>
    static readonly TimeSpan s_Early = TimeSpan.FromHours(6);

    /// <summary>At a victory, a longer absence counts as this long. So a few victories end the weakness, and the first of them still come easily.</summary>
    static readonly TimeSpan s_Longest = TimeSpan.FromDays(4);

    /// <param name="unbeaten">the time since the player won a new mission on that difficulty</param>
    /// <param name="level">the level of the strongest enemy in the mission</param>
    /// <returns>by how many levels all enemies of the mission are lower</returns>
    public static int Levels(TimeSpan unbeaten, int level) =>
        level < Beginners ? 0 : Math.Min(Each * (int)(unbeaten + s_Early).TotalDays, (level - Beginners) / LevelsForOne);

    /// <summary>The time until the enemies get weaker again.</summary>
    public static TimeSpan UntilNext(TimeSpan unbeaten) => new(TimeSpan.TicksPerDay - (unbeaten + s_Early).Ticks % TimeSpan.TicksPerDay);

    /// <summary>
    /// A victory in a mission that is new to the player takes back one evening's levels. If it took back all of them, the next mission would seem impossible.
    /// </summary>
    /// <param name="since">the time from which the enemies have been getting weaker</param>
    /// <returns>the new value of that time</returns>
    public static DateTime AfterVictory(DateTime since, DateTime now)
    {
        DateTime evening = (now - since > s_Longest ? now - s_Longest : since).AddDays(1);
        return evening < now ? evening : now;
    }
}
