/*
 * Rates a unit from its current attributes and abilities. CalculateDps and CalculateEhp pass the
 * attributes to AttributesLogic, and CalculatePower joins both results with a factor for the
 * abilities. Nothing is stored, so a rating changes as soon as health or another attribute does.
 */
namespace Tyrmoria.Battle;

/// <summary>How strong a unit is at this moment.</summary>
public static partial class UnitLogic
{
    public static float CalculateDps(MetaContext meta, UnitEntity unit) => AttributesLogic.CalculateDps(
        unit.attackDamage.Value, unit.GetAttackTime(), unit.crit.Chance, unit.crit.Value,
        unit.accuracy.Value, unit.unitInfo.Data.BattleRole, meta.config.value.Global);

    public static float CalculateEhp(UnitEntity unit) => AttributesLogic.CalculateEhp(unit.health.Value, unit.def.Value, unit.fort.Value);

    public static double CalculatePower(Contexts contexts, UnitEntity unit)
    {
        // Each ability adds the root of its MultPower plus 1, less 1: a MultPower of 3 adds 1, and
        // 0 adds nothing.
        double abilities = 0;
        // A unit may lack the abilities component, and ids that find no entity are skipped.
        if (unit.hasAbilities)
            foreach (int id in unit.abilities.List)
                if (contexts.ability.GetEntityWithId(id) is { } ability)
                    abilities += Math.Sqrt(ability.abilityInfo.Data.MultPower.Value(ability.abilityInfo.Level) + 1) - 1;
        // The cast makes the product a double, so large floats can't overflow. Max keeps a
        // negative product from turning the root into NaN.
        double strength = Math.Sqrt(Math.Max((double)CalculateEhp(unit) * CalculateDps(contexts.meta, unit), 0));
        // The 1 keeps the full strength of a unit without abilities.
        return (abilities + 1) * (strength * contexts.meta.config.value.Global.PowerConst);
    }

    /// <summary>The power of its abilities alone.</summary>
    public static float CalculateMultPower(Contexts contexts, UnitEntity unit)
    {
        // A plain sum without roots: two abilities of 3 give 6 here, but add only 2 in
        // CalculatePower.
        float power = 0;
        if (unit.hasAbilities)
            foreach (int id in unit.abilities.List)
                if (contexts.ability.GetEntityWithId(id) is { } ability)
                    power += ability.abilityInfo.Data.MultPower.Value(ability.abilityInfo.Level);
        return power;
    }
}
