namespace Tyrmoria.Balance;

/// <summary>
/// Enemies whom nobody has beaten since yesterday grow careless, and more so with each further day. So whoever comes in the evening finds something
/// that he can win, however badly his heroes suit what waits there: no table of levels can promise that to everybody.
/// </summary>
public static class CarelessEnemies
{
    /// <summary>By so many levels on each evening.</summary>
    const int Each = 2;

    /// <summary>Enemies of the first missions stay as they are. Above their level each seventh one may be lost.</summary>
    const int Beginners = 10, LevelsForOne = 7;

    /// <summary>Nobody comes at the same minute each evening.</summary>
    static readonly TimeSpan s_Early = TimeSpan.FromHours(6);

    /// <summary>The first victory after a long absence makes an end of it, and those after it still come easily.</summary>
    static readonly TimeSpan s_Longest = TimeSpan.FromDays(4);

    /// <param name="unbeaten">how long, on that difficulty</param>
    /// <param name="level">of the highest enemy there</param>
    /// <returns>by how many levels all of them are lower</returns>
    public static int Levels(TimeSpan unbeaten, int level) =>
        level < Beginners ? 0 : Math.Min(Each * (int)(unbeaten + s_Early).TotalDays, (level - Beginners) / LevelsForOne);

    /// <summary>How long they stay as they are.</summary>
    public static TimeSpan UntilNext(TimeSpan unbeaten) => new(TimeSpan.TicksPerDay - (unbeaten + s_Early).Ticks % TimeSpan.TicksPerDay);

    /// <summary>
    /// A victory over a mission that is new to the player takes one evening back. When it woke them all, the next mission looked like a wall.
    /// </summary>
    /// <param name="since">when they had begun to grow careless</param>
    /// <returns>since when they do from now on</returns>
    public static DateTime AfterVictory(DateTime since, DateTime now)
    {
        DateTime evening = (now - since > s_Longest ? now - s_Longest : since).AddDays(1);
        return evening < now ? evening : now;
    }
}
