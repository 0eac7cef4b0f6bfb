/*
 * Works out the attributes of a battle unit by choosing between two sets of formulas in
 * AttributesLogic: those for heroes, which count equipment and sets, and those for mobs, which
 * don't. A unit without unit info gets 0 throughout. The global config comes from the meta
 * context. Attack and move speed are read straight from the unit's data. Nothing is written to the
 * unit, so storing the results is up to the caller.
 */
using Equipment = System.Collections.Generic.IReadOnlyCollection<Tyrmoria.Balance.IWornItem>;
using Sets = System.Collections.Generic.List<Tyrmoria.Balance.EquipmentSetData>;

namespace Tyrmoria.Battle;

/// <summary>The attributes that a unit of the battle starts with, by the formulas of heroes or of enemies.</summary>
public static class UnitAttributes
{
    /// <summary>
    /// The members are called as static methods of AttributesLogic itself, such as
    /// AttributesLogic.CalculateHp(unit, ...), beside the hero and mob formulas that they use.
    /// </summary>
    extension(AttributesLogic)
    {
        // The missing info is tested first, so unitInfo isn't read without it. Equipment and sets
        // are passed on for heroes alone; for another unit they are ignored, even if given.
        public static float CalculateHp(UnitEntity unit, Equipment? equipment, Sets? sets, MetaContext meta) =>
            !unit.hasUnitInfo ? 0 : unit.isHero
                ? AttributesLogic.CalculateHeroHp(unit.unitInfo.Data, unit.unitInfo.Level, unit.unitInfo.Rank, equipment, sets, meta.config.value.Global)
                : AttributesLogic.CalculateMobHp(unit.unitInfo.Data, unit.unitInfo.Level, unit.unitInfo.Rank, meta.config.value.Global);

        // Level and rank both count, as they do for health.
        public static float CalculateDef(UnitEntity unit, Equipment? equipment, Sets? sets, MetaContext meta) =>
            !unit.hasUnitInfo ? 0 : unit.isHero
                ? AttributesLogic.CalculateHeroDef(unit.unitInfo.Data, unit.unitInfo.Level, unit.unitInfo.Rank, equipment, sets, meta.config.value.Global)
                : AttributesLogic.CalculateMobDef(unit.unitInfo.Data, unit.unitInfo.Level, unit.unitInfo.Rank, meta.config.value.Global);

        // The attack level is passed in addition to level and rank, so it can raise the damage
        // without touching the other attributes.
        public static float CalculateAttackDamage(UnitEntity unit, Equipment? equipment, Sets? sets, MetaContext meta) =>
            !unit.hasUnitInfo ? 0 : unit.isHero
                ? AttributesLogic.CalculateHeroAttackDamage(unit.unitInfo.Data, unit.unitInfo.Level,
                    unit.unitInfo.Rank, unit.unitInfo.AttackLevel, equipment, sets, meta.config.value.Global)
                : AttributesLogic.CalculateMobAttackDamage(unit.unitInfo.Data, unit.unitInfo.Level,
                    unit.unitInfo.Rank, unit.unitInfo.AttackLevel, meta.config.value.Global);

        // The level isn't passed on: two mobs with the same data and rank get the same value at
        // level 1 and at level 30.
        public static float CalculateCrit(UnitEntity unit, Equipment? equipment, Sets? sets, MetaContext meta) =>
            !unit.hasUnitInfo ? 0 : unit.isHero
                ? AttributesLogic.CalculateHeroCrit(unit.unitInfo.Data, unit.unitInfo.Rank, equipment, sets, meta.config.value.Global)
                : AttributesLogic.CalculateMobCrit(unit.unitInfo.Data, unit.unitInfo.Rank, meta.config.value.Global);

        // Takes the same inputs as CalculateCrit, so a new level changes neither of them.
        public static float CalculateCritMult(UnitEntity unit, Equipment? equipment, Sets? sets, MetaContext meta) =>
            !unit.hasUnitInfo ? 0 : unit.isHero
                ? AttributesLogic.CalculateHeroCritMult(unit.unitInfo.Data, unit.unitInfo.Rank, equipment, sets, meta.config.value.Global)
                : AttributesLogic.CalculateMobCritMult(unit.unitInfo.Data, unit.unitInfo.Rank, meta.config.value.Global);

        // Null equipment or sets go on to the hero formula as they are, so that formula has to
        // accept null.
        public static float CalculateFort(UnitEntity unit, Equipment? equipment, Sets? sets, MetaContext meta) =>
            !unit.hasUnitInfo ? 0 : unit.isHero
                ? AttributesLogic.CalculateHeroFort(unit.unitInfo.Data, unit.unitInfo.Rank, equipment, sets, meta.config.value.Global)
                : AttributesLogic.CalculateMobFort(unit.unitInfo.Data, unit.unitInfo.Rank, meta.config.value.Global);

        public static float CalculateAccuracy(UnitEntity unit, Equipment? equipment, Sets? sets, MetaContext meta) =>
            !unit.hasUnitInfo ? 0 : unit.isHero
                ? AttributesLogic.CalculateHeroAccuracy(unit.unitInfo.Data, unit.unitInfo.Rank, equipment, sets, meta.config.value.Global)
                : AttributesLogic.CalculateMobAccuracy(unit.unitInfo.Data, unit.unitInfo.Rank, meta.config.value.Global);

        // There is no hero branch: level, rank and equipment don't count. If the 0 for missing
        // info becomes a unit's attack speed, CalculateAttackTimeScale uses its least attack time
        // instead of dividing by 0.
        public static float CalculateAttackSpeed(UnitEntity unit) => unit.hasUnitInfo ? unit.unitInfo.Data.AttackSpeed : 0;
        public static float CalculateMoveSpeed(UnitEntity unit) => unit.hasUnitInfo ? unit.unitInfo.Data.MoveSpeed : 0;
    }
}
