namespace Tyrmoria.Balance;

/// <summary>Calculates a unit's attributes and its power from its record, level, rank and equipment.</summary>
public static partial class AttributesLogic
{
    public static float CalculateUnitAttackSpeed(UnitData unit) => unit.AttackSpeed;

    public static float CalculateMainScalingFactor(UnitData unit, int level, int rank, GlobalData global) =>
        (float)(Math.Pow(global.RankScale, Math.Min(rank, GlobalData.MaxHeroGoldStars)) * global.GetClassModifier(unit.BattleRole)
            * Math.Pow(global.LevelScale, level) * Math.Pow(global.ColorScale, Math.Max(rank - GlobalData.MaxHeroGoldStars, 0)));

    public static float CalculateHeroSecondaryScalingFactor(int rank, GlobalData global) =>
        (float)(Math.Pow(global.RankScaleSecondary, Math.Min(rank, GlobalData.MaxHeroGoldStars))
            * Math.Pow(global.ColorScaleSecondary, Math.Max(rank - GlobalData.MaxHeroGoldStars, 0)));

    /// <summary>Damage per second. A unit with an attack time of 0 would do infinite damage, so its result is 0.</summary>
    public static float CalculateDps(
        float attackDamage, float attackSpeed, float critChance, float critMult, float acc, BattleRole role, GlobalData global) =>
        attackSpeed <= 0 ? 0 : (1 + acc) * (1 / attackSpeed * attackDamage * (critChance * critMult + 1)) * global.GetClassK(role);

    public static float CalculateEhp(float hp, float def, float fort) => (def / 1000 + 1 + fort) * hp;

    /// <summary>The value that one ability adds to the first argument of <see cref="CalculatePower"/>.</summary>
    public static float AbilityPowerTerm(AbilityData ability, int level) => MathF.Sqrt(ability.MultPower.Value(level) + 1) - 1;

    public static float CalculatePower(float abilities, float ehp, float dps, GlobalData global) =>
        (abilities + 1) * (global.PowerConst * MathF.Sqrt(ehp * dps));
}
