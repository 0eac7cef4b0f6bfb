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

    /// <param name="sinceVictory">since the player last won a mission that was new to him, on that difficulty</param>
    /// <param name="level">of the highest enemy there</param>
    /// <returns>by how many levels all of them are lower</returns>
    public static int Levels(TimeSpan sinceVictory, int level) =>
        level < Beginners ? 0 : Math.Min(Each * (int)(sinceVictory + s_Early).TotalDays, (level - Beginners) / LevelsForOne);

    /// <summary>How long they stay as they are.</summary>
    public static TimeSpan UntilNext(TimeSpan sinceVictory) => new(TimeSpan.TicksPerDay - (sinceVictory + s_Early).Ticks % TimeSpan.TicksPerDay);
}
