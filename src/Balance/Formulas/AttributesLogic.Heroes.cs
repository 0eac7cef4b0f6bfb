/*
 * Calculates a hero's attributes from the unit's own values, its rank, the worn items and the
 * equipment sets. The public Calculate methods only pick an attribute type and the matching base
 * value. Main then combines the parts for hit points, defence and damage, where level counts too,
 * and Secondary does so for the other four. Both get their bonuses from the two summing methods,
 * which take null as no bonus.
 */
using Equipment = System.Collections.Generic.IReadOnlyCollection<Tyrmoria.Balance.IWornItem>;
using Sets = System.Collections.Generic.List<Tyrmoria.Balance.EquipmentSetData>;

namespace Tyrmoria.Balance;

/// <summary>The attributes of heroes include their equipment and the bonuses of complete sets.</summary>
public static partial class AttributesLogic
{
    public static float CalculateHeroHp(UnitData unit, int level, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        Main(AttributeType.Hp, unit.Hp, unit, level, rank, equipment, sets, global);

    public static float CalculateHeroDef(UnitData unit, int level, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        Main(AttributeType.Def, unit.Def, unit, level, rank, equipment, sets, global);

    /// <summary>
    /// The attack level only sets the base damage; the hero's level and rank scale it afterwards in
    /// Main.
    /// </summary>
    public static float CalculateHeroAttackDamage(
        UnitData unit, int level, int rank, int attackLevel, Equipment? equipment, Sets? sets, GlobalData global) =>
        Main(AttributeType.Atk, unit.CalculateAttackDamage(attackLevel), unit, level, rank, equipment, sets, global);

    public static float CalculateHeroCrit(UnitData unit, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        Secondary(AttributeType.CritChance, unit.Crit, rank, equipment, sets, global);

    public static float CalculateHeroCritMult(UnitData unit, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        Secondary(AttributeType.CritMult, unit.CritMult, rank, equipment, sets, global);

    public static float CalculateHeroFort(UnitData unit, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        Secondary(AttributeType.Fort, unit.Fort, rank, equipment, sets, global);

    public static float CalculateHeroAccuracy(UnitData unit, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        Secondary(AttributeType.Acc, unit.Acc, rank, equipment, sets, global);

    public static float GetAttributeBonusFromEquipment(Equipment? equipment, AttributeType type)
    {
        float sum = 0;
        if (equipment is null) return sum;
        foreach (IWornItem item in equipment) sum += item.GetAttributeValue(type);
        return sum;
    }

    /// <summary>
    /// Each set in the list counts; nothing here compares it with the worn items. Bonuses add up
    /// before Main multiplies: two sets of 0.1 give a factor of 1.2, not 1.21.
    /// </summary>
    public static float GetAttributesBonusFromEquipmentSets(Sets? sets, AttributeType type)
    {
        float sum = 0;
        if (sets is null) return sum;
        foreach (EquipmentSetData set in sets) sum += set.GetAttributeValue(type);
        return sum;
    }

    /// <summary>
    /// Level and rank scale only the unit's own value, while sets raise the item bonus as well.
    /// With own 100, a scaling factor of 2, items 50 and sets 0.1, the result is 1.1 * (50 + 200) =
    /// 275.
    /// </summary>
    static float Main(
        AttributeType type, float own, UnitData unit, int level, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        (1 + GetAttributesBonusFromEquipmentSets(sets, type))
        * (GetAttributeBonusFromEquipment(equipment, type) + CalculateMainScalingFactor(unit, level, rank, global) * own);

    /// <summary>
    /// Here a set bonus is added, not multiplied. With own 0.2, a factor of 1.5, items 0.05 and
    /// sets 0.1, the result is 0.1 + 0.05 + 0.3 = 0.45.
    /// </summary>
    static float Secondary(AttributeType type, float own, int rank, Equipment? equipment, Sets? sets, GlobalData global) =>
        GetAttributesBonusFromEquipmentSets(sets, type) + GetAttributeBonusFromEquipment(equipment, type)
        + CalculateHeroSecondaryScalingFactor(rank, global) * own;
}
