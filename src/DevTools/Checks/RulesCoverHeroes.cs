using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>A hero of any race and rank can be released, and can rise until the highest rank.</summary>
sealed class RulesCoverHeroes : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        int highest = GameData.Instance.Global.MaxUnitRank;
        foreach (UnitRace race in UnitsDataStorage.Instance.GetAllHeroes().Select(static hero => hero.Race).Distinct())
            for (int rank = 1; rank <= highest; rank++)
            {
                if (UnitsDecomposeConfig.Instance.GetDecompositionLoots(race, rank) is not { Count: > 0 })
                    yield return $"hero_decomposition: nothing for {race} of rank {rank}";
                if (rank > 1 && FuseUnitsRulesConfig.Instance.GetFuseUnitsRuleRequirements(race, rank) is not { Count: > 0 })
                    yield return $"fuse_units: nothing that leads {race} to rank {rank}";
            }
    }
}
