using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>One "whom: impact + impact" of an ability.</summary>
sealed class AbilityEffect
{
    readonly AbilityReach m_Reach;
    readonly List<AbilityWord> m_Impacts;

    AbilityEffect(AbilityReach reach, List<AbilityWord> impacts) => (m_Reach, m_Impacts) = (reach, impacts);

    public bool Summons => m_Impacts.Any(impact => impact.Summons);

    public bool HasStrength => m_Impacts.Any(impact => impact.HasStrength);

    public static AbilityEffect Read(string effect, bool isAura)
    {
        int colon = effect.IndexOf(':');
        if (colon < 0) throw new FormatException($"'{effect}' needs a colon after whom it reaches");
        string whom = effect[..colon].Trim(), what = effect[(colon + 1)..].Trim();
        if (what.StartsWith("Pull to ", StringComparison.Ordinal))
            return new AbilityEffect(AbilityReach.Pull(whom, what["Pull to ".Length..]), [AbilityWord.Read("Leap", isAura)]);

        // "+" also begins a buff, so only one between blanks joins two impacts.
        return new AbilityEffect(AbilityReach.Read(whom), [.. what.Split(" + ").Select(impact => AbilityWord.Read(impact.Trim(), isAura))]);
    }

    /// <inheritdoc cref="AbilityWord.ToJson"/>
    public JsonObject ToJson(AbilityGrowth growth, LevelGrowth? levels = null)
    {
        JsonObject json = m_Reach.ToJson();
        json["impacts"] = new JsonArray([.. m_Impacts.Select(impact => impact.ToJson(growth, levels))]);
        return json;
    }
}
