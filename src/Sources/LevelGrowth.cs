using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// How much each further level of an ability adds, as a share of its first value. Multiples of an attack grow faster than percentages, because a high
/// percentage would make a unit untouchable.
/// </summary>
sealed class LevelGrowth
{
    /// <summary>A player pays for each level, so the difference must be visible: at least a whole percent, or a tenth of a second.</summary>
    public static readonly LevelGrowth OfHeroes = new() { m_OfAttack = 0.1, m_OfPercent = 0.06, m_LeastPercent = 0.01, m_LeastTime = 0.1 };

    /// <summary>
    /// The level of an enemy's ability is the enemy's rank, and no player reads the values, so any step will do. Each mission is tuned to them.
    /// </summary>
    public static readonly LevelGrowth OfOthers = new() { m_OfAttack = 0.08, m_OfPercent = 0.03 };

    double m_OfAttack, m_OfPercent, m_LeastPercent, m_LeastTime;

    public JsonArray Attack(double first) => Grow(first, m_OfAttack, 0);
    public JsonArray Percent(double first) => Grow(first, m_OfPercent, m_LeastPercent);
    public JsonArray Time(double first) => Grow(first, m_OfPercent, m_LeastTime);

    /// <param name="least">the smallest step, of which each step is a multiple; 0 for no limit</param>
    static JsonArray Grow(double first, double share, double least)
    {
        double step = first * share;
        if (least > 0) step = Math.Max(1, Math.Round(step / least, MidpointRounding.AwayFromZero)) * least;
        // Small steps keep a third digit, so that each level that a player pays for changes the value.
        return LevelValues.Growing(first, step, digits: step < 0.01 ? 3 : 2);
    }
}
