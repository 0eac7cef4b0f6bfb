/*
 * Calculates the attributes of enemies from their record, rank and global values. Hit points,
 * defence and damage use the same main scaling factor as heroes, so a change to it moves both
 * sides. The other four ignore level and go through MobSecondaryFactor instead.
 */
namespace Tyrmoria.Balance;

/// <summary>Enemies have no equipment: a bonus that is the same for all of them replaces it.</summary>
public static partial class AttributesLogic
{
    public static float CalculateMobHp(UnitData unit, int level, int rank, GlobalData global) =>
        CalculateMainScalingFactor(unit, level, rank, global) * unit.Hp * global.MobBaseEquipmentBonus;

    public static float CalculateMobDef(UnitData unit, int level, int rank, GlobalData global) =>
        CalculateMainScalingFactor(unit, level, rank, global) * unit.Def * global.MobBaseEquipmentBonus;

    public static float CalculateMobAttackDamage(UnitData unit, int level, int rank, int attackLevel, GlobalData global) =>
        CalculateMainScalingFactor(unit, level, rank, global) * unit.CalculateAttackDamage(attackLevel) * global.MobBaseEquipmentBonus;

    /// <summary>
    /// The minimum replaces a low own value before rank scales it: with a minimum of 0.1, own 0.05
    /// and a factor of 1.2, the result is 0.12.
    /// </summary>
    public static float CalculateMobCrit(UnitData unit, int rank, GlobalData global) =>
        Math.Max(global.MobMinCrit, unit.Crit) * MobSecondaryFactor(rank, global);
    public static float CalculateMobCritMult(UnitData unit, int rank, GlobalData global) =>
        Math.Max(global.MobMinXCrit, unit.CritMult) * MobSecondaryFactor(rank, global);
    public static float CalculateMobFort(UnitData unit, int rank, GlobalData global) =>
        Math.Max(global.MobMinFort, unit.Fort) * MobSecondaryFactor(rank, global);
    public static float CalculateMobAccuracy(UnitData unit, int rank, GlobalData global) =>
        Math.Max(global.MobMinAcc, unit.Acc) * MobSecondaryFactor(rank, global);

    /// <summary>
    /// Rank 0 gives 1, and a bonus of 1.1 gives 1.21 at rank 2. Ranks above MaxHeroGoldStars add
    /// nothing more here.
    /// </summary>
    static float MobSecondaryFactor(int rank, GlobalData global) =>
        (float)Math.Pow(global.MobSecondaryEquipmentBonus, Math.Min(rank, GlobalData.MaxHeroGoldStars));
}
