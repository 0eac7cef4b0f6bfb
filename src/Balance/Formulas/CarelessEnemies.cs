namespace Tyrmoria.Balance;

/// <summary>
/// Enemies who have seen no attack succeed for some days grow careless. So whoever is held up gets on within days, however badly his heroes suit
/// what waits there: no table of levels can promise that to everybody.
/// </summary>
public static class CarelessEnemies
{
    const int PatientDays = 3;

    /// <summary>Enemies of the first missions stay as they are. Above their level each seventh one may be lost.</summary>
    const int Beginners = 10, LevelsForOne = 7;

    /// <param name="sinceVictory">since the player last won a mission that was new to him</param>
    /// <param name="level">of the highest enemy there</param>
    /// <returns>by how many levels all of them are lower</returns>
    public static int Levels(TimeSpan sinceVictory, int level) =>
        sinceVictory.TotalDays < PatientDays || level < Beginners ? 0
            : Math.Min(1 + 3 * ((int)sinceVictory.TotalDays - PatientDays), (level - Beginners) / LevelsForOne);
}
