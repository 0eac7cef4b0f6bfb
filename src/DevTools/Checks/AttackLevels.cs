using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>A hero's attack has a factor for every level that it can reach, and for none beyond.</summary>
sealed class AttackLevels : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        GlobalData global = GameData.Instance.Global;
        foreach (UnitData hero in UnitsDataStorage.Instance.GetAllHeroes())
            if (global.GetUnitAbilityMaxLevel(global.MaxUnitRank, hero.Rarity) is var required && hero.BaseAaDmg.Length != required)
                yield return $"units of '{hero.Id}': base_aa_dmg has {hero.BaseAaDmg.Length} levels, {required} can be reached";
    }
}
