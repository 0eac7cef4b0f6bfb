namespace Tyrmoria.Battle;

/// <summary>The abilities of summoned units, put together once for each kind and level instead of with each summon.</summary>
public sealed class SummonAbilities
{
    readonly Dictionary<(UnitData Unit, int Level), List<IAbilityInfo>> _known = [];

    /// <summary>To read only.</summary>
    public List<IAbilityInfo>? GetAbilities(UnitData unit, int level)
    {
        if (unit.Abilities.Length == 0) return null;
        if (_known.TryGetValue((unit, level), out List<IAbilityInfo>? known)) return known;
        List<IAbilityInfo> abilities = new(unit.Abilities.Length);
        foreach (string id in unit.Abilities) abilities.Add(new UnitAbilityInfo(id, level));
        _known.Add((unit, level), abilities);
        return abilities;
    }
}
