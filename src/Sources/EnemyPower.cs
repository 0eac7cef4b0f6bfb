using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// What an enemy's abilities add to the power that players compare with their own. It knows only health and blows otherwise, and a catapult counted for a
/// quarter of what it does: whoever had the higher power lost ten fights of ten. Nobody fights by this figure.
/// </summary>
static class EnemyPower
{
    /// <summary>
    /// Of health and blows, for an enemy of rank 1, and more for each further rank: what players wear by then raises their power more than their strength.
    /// </summary>
    const double First = 1.08, Step = 0.042;

    /// <param name="worth">beside an enemy of which health and blows say all</param>
    /// <param name="abilities">that share it, so that all together make it true</param>
    /// <returns>for each level, as many as the enemy has ranks</returns>
    public static JsonArray Share(double worth, int abilities)
    {
        JsonArray levels = [];
        for (int level = 0; level < LevelValues.Levels; level++)
        {
            double share = (worth * (First + Step * level) - 1) / abilities;
            levels.Add(Math.Round((1 + share) * (1 + share) - 1, 3, MidpointRounding.AwayFromZero));
        }
        return levels;
    }
}
