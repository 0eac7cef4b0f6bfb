namespace Tyrmoria.Balance;

/// <summary>How record, level, rank and equipment become the attributes that a unit fights with, and its power.</summary>
public static partial class AttributesLogic
{
    public static float CalculateUnitAttackSpeed(UnitData unit) => unit.AttackSpeed;

    public static float CalculateMainScalingFactor(UnitData unit, int level, int rank, GlobalData global) =>
        (float)(Math.Pow(global.RankScale, Math.Min(rank, GlobalData.MaxHeroGoldStars)) * global.GetClassModifier(unit.BattleRole)
            * Math.Pow(global.LevelScale, level) * Math.Pow(global.ColorScale, Math.Max(rank - GlobalData.MaxHeroGoldStars, 0)));

    public static float CalculateHeroSecondaryScalingFactor(int rank, GlobalData global) =>
        (float)(Math.Pow(global.RankScaleSecondary, Math.Min(rank, GlobalData.MaxHeroGoldStars))
            * Math.Pow(global.ColorScaleSecondary, Math.Max(rank - GlobalData.MaxHeroGoldStars, 0)));

    /// <summary>Damage a second. A unit that needs no time for an attack would do infinite damage; it counts as doing none.</summary>
    public static float CalculateDps(
        float attackDamage, float attackSpeed, float critChance, float critMult, float acc, BattleRole role, GlobalData global) =>
        attackSpeed <= 0 ? 0 : (1 + acc) * (1 / attackSpeed * attackDamage * (critChance * critMult + 1)) * global.GetClassK(role);

    public static float CalculateEhp(float hp, float def, float fort) => (def / 1000 + 1 + fort) * hp;

    /// <summary>What one ability adds to the sum that <see cref="CalculatePower"/> takes.</summary>
    public static float AbilityPowerTerm(AbilityData ability, int level) => MathF.Sqrt(ability.MultPower.Value(level) + 1) - 1;

    public static float CalculatePower(float abilities, float ehp, float dps, GlobalData global) =>
        (abilities + 1) * (global.PowerConst * MathF.Sqrt(ehp * dps));
}
