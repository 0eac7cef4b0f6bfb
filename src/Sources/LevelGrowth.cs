using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// By which share of its first value each further level of an ability raises it. Multiples of an attack grow faster than percentages, so that no level
/// makes anybody untouchable.
/// </summary>
sealed class LevelGrowth
{
    /// <summary>A player pays for each level, so it is one that he can read: never less than a whole percent, or a tenth of a second.</summary>
    public static readonly LevelGrowth OfHeroes = new() { m_OfAttack = 0.1, m_OfPercent = 0.06, m_LeastPercent = 0.01, m_LeastTime = 0.1 };

    /// <summary>Enemies know as much as their rank allows, and nobody reads it. Each mission is tuned to that.</summary>
    public static readonly LevelGrowth OfOthers = new() { m_OfAttack = 0.08, m_OfPercent = 0.03 };

    double m_OfAttack, m_OfPercent, m_LeastPercent, m_LeastTime;

    public JsonArray Attack(double first) => Grow(first, m_OfAttack, 0);
    public JsonArray Percent(double first) => Grow(first, m_OfPercent, m_LeastPercent);
    public JsonArray Time(double first) => Grow(first, m_OfPercent, m_LeastTime);

    /// <param name="least">step, of which each one is a multiple; 0 for any</param>
    static JsonArray Grow(double first, double share, double least)
    {
        double step = first * share;
        if (least > 0) step = Math.Max(1, Math.Round(step / least, MidpointRounding.AwayFromZero)) * least;
        // A level that costs something brings something, however small the value is.
        return LevelValues.Growing(first, step, digits: step < 0.01 ? 3 : 2);
    }
}
