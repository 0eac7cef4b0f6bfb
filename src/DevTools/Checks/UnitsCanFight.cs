using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Every unit has what it needs in a battle.</summary>
sealed class UnitsCanFight : ICheck
{
    public IEnumerable<string> Run(JsonElement balance) =>
        UnitsDataStorage.Instance.Records.SelectMany(static unit => Problems(unit).Select(problem => $"units of '{unit.Id}': {problem}"));

    public static bool HasFigure(UnitData unit) => ContentFolder.Exists($"art/recipes/{unit.TemplateName}.json");

    static IEnumerable<string> Problems(UnitData unit)
    {
        if (unit.BattleRole is <= BattleRole.Unknown or >= BattleRole.Count) yield return "no battle role";
        if (unit.Race is <= UnitRace.Unknown or >= UnitRace.Count) yield return "no race";
        if (unit.AttackSpeed <= 0) yield return "an attack takes no time";
        if (unit.Hp <= 0) yield return "no health";
        if (unit.BaseAaDmg.Length == 0) yield return "no damage for any attack level";
        if (unit.IsRanged() && string.IsNullOrEmpty(unit.ProjectileId)) yield return "it shoots, but nothing flies";
        int ultimates = unit.Abilities.Count(static id => AbilitiesDataStorage.Instance.GetById(id) is { } ability && ability.IsUltimate());
        if (ultimates > 1) yield return "more than one ultimate";
        if (ultimates == 0 && unit.IsHeroByDefault()) yield return "a hero without an ultimate; abilities.json holds what he can do, under his name";
        if (!HasFigure(unit)) yield return $"no figure '{unit.TemplateName}'";
    }
}
