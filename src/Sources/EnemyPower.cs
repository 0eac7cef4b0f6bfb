using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// What an enemy's abilities add to the power that players compare with their own. Otherwise the power would only depend on health and attacks: a catapult
/// would count for a quarter of what it does, and the squad with the higher power would lose. Fights don't use this number.
/// </summary>
static class EnemyPower
{
    /// <summary>
    /// The power that health and attacks give is multiplied by this for an enemy of rank 1, and by more for each further rank: the equipment that players
    /// have by then raises their power more than their strength.
    /// </summary>
    const double First = 1.08, Step = 0.042;

    /// <param name="worth">how strong the enemy is, compared with one that has only its health and its attacks</param>
    /// <param name="abilities">the number of abilities that share the difference, so that all of them together give the right power</param>
    /// <returns>a value for each level of the ability, which is the rank of the enemy</returns>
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
