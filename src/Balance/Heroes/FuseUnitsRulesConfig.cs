using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One requirement for a rank: a number of heroes of a certain kind.</summary>
public sealed class FuseUnitsRuleRequirement(FeedType feedType, int requiredRank, int requiredAmount)
{
    public readonly FeedType m_FeedType = feedType;

    /// <summary>The rank that these heroes need; 0 for any.</summary>
    public readonly int m_RequiredRank = requiredRank;

    public readonly int m_RequiredAmount = requiredAmount;

    public bool IsUnitFitsRequirement(UnitData feedUnitData, int feedUnitRank, UnitData targetUnitData)
    {
        if (m_RequiredRank != 0 && m_RequiredRank != feedUnitRank) return false;
        return m_FeedType switch
        {
            FeedType.SameRace => feedUnitData.Race == targetUnitData.Race,
            FeedType.SameUnit => feedUnitData.Id == targetUnitData.Id,
            _ => true
        };
    }
}

/// <summary>Which heroes must be given for another hero's next rank.</summary>
public sealed class FuseUnitsRulesConfig
{
    /// <summary>The most heroes that a rank may take: the academy has no more places beside the rising hero.</summary>
    public const int Places = 6;

    const int Races = (int)UnitRace.Count;

    public static FuseUnitsRulesConfig Instance => field ??= new FuseUnitsRulesConfig();

    /// <summary>By the rank that the rising hero reaches, then by its race.</summary>
    public Dictionary<int, List<FuseUnitsRuleRequirement>?[]> m_FuseRulesArray { get; private set; } = [];

    public void Init(JsonElement rules)
    {
        m_FuseRulesArray = [];
        rules.Rules("fuse_units", element =>
        {
            int race = element.Race(), rank = element.GetInt("stars");
            if (!m_FuseRulesArray.TryGetValue(rank, out List<FuseUnitsRuleRequirement>?[]? ofRank))
                m_FuseRulesArray.Add(rank, ofRank = new List<FuseUnitsRuleRequirement>?[Races]);
            return ofRank[race] = Requirements(element);
        });
    }

    /// <summary>The requirements for a rank; null if the rank can't be reached.</summary>
    public List<FuseUnitsRuleRequirement>? GetFuseUnitsRuleRequirements(UnitRace race, int rank) =>
        m_FuseRulesArray.TryGetValue(rank, out List<FuseUnitsRuleRequirement>?[]? ofRank) ? ofRank.Inside((int)race) : null;

    /// <summary>The same requirements with one entry for each hero that must be given. Empty if the rank can't be reached.</summary>
    public FuseUnitsRuleRequirement[] GetPlaces(UnitRace race, int rank) =>
        [.. (GetFuseUnitsRuleRequirements(race, rank) ?? []).SelectMany(static requirement => Enumerable.Repeat(requirement, requirement.m_RequiredAmount))];

    /// <summary>Whether these heroes are enough for the rank: one for each place, in the order of the places.</summary>
    public bool IsEnough(UnitData rising, int rank, IReadOnlyCollection<(UnitData Unit, int Rank)> given)
    {
        FuseUnitsRuleRequirement[] places = GetPlaces(rising.Race, rank);
        return places.Length > 0 && places.Length == given.Count
            && places.Zip(given).All(pair => pair.First.IsUnitFitsRequirement(pair.Second.Unit, pair.Second.Rank, rising));
    }

    public bool IsUnitFitsRequirements(int feedUnitRank, UnitData feedUnitData, int targetUnitRank, UnitData targetUnitData)
    {
        foreach (FuseUnitsRuleRequirement requirement in GetFuseUnitsRuleRequirements(targetUnitData.Race, targetUnitRank) ?? [])
            if (requirement.IsUnitFitsRequirement(feedUnitData, feedUnitRank, targetUnitData)) return true;
        return false;
    }

    static List<FuseUnitsRuleRequirement> Requirements(JsonElement json)
    {
        List<FuseUnitsRuleRequirement> requirements = [];
        for (int slot = 1; slot <= 3; slot++)
            if (json.GetInt($"feed_amount_{slot}") is > 0 and var amount)
                requirements.Add(new(json.RequiredNumber<FeedType>($"feed_type_{slot}"), json.GetInt($"feed_stars_{slot}"), amount));
        // Heroes without a place would be left out, which would make the rank cheaper.
        if (requirements.Sum(static requirement => requirement.m_RequiredAmount) > Places)
            throw new FormatException($"A rank may take at most {Places} heroes");
        return requirements;
    }
}
