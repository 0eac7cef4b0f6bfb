/*
 * Gives sort orders for units by attributes such as health, attack, critical chance, attack time
 * or computed power. The CompareMax and CompareMin methods pair up: both read the same value from
 * the two units and hand it to Greater or Smaller. Greater swaps the values and calls Smaller, so
 * Smaller alone asks the modifier and makes the final comparison. Nothing is cached here, so each
 * comparison reads the units as they are at that moment, and an attribute that changes during a
 * sort can make the order inconsistent.
 */
namespace Tyrmoria.Battle;

/// <summary>Called before a comparison. Its result counts unless it is 0.</summary>
public delegate int CompareModifier(UnitEntity a, UnitEntity b);

/// <summary>Orders units by one attribute: negative if the first unit comes first. "Max" puts the greater value first.</summary>
public static partial class UnitComparers
{
    /// <summary>
    /// Compares the health that a unit has now, health.Value, and not maxHealth; a big unit that is
    /// badly hurt can rank below a small healthy one.
    /// </summary>
    public static int CompareMaxFullHp(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Greater(a, b, a.health.Value, b.health.Value, modifier);
    public static int CompareMinFullHp(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Smaller(a, b, a.health.Value, b.health.Value, modifier);
    /// <summary>
    /// Measures health against each unit's own maximum, so units of different size are ranked by
    /// how hurt they are.
    /// </summary>
    public static int CompareMaxHpPercent(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Greater(a, b, HpPercent(a), HpPercent(b), modifier);
    public static int CompareMinHpPercent(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Smaller(a, b, HpPercent(a), HpPercent(b), modifier);
    public static int CompareMaxAtk(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, a.attackDamage.Value, b.attackDamage.Value, modifier);
    public static int CompareMinAtk(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, a.attackDamage.Value, b.attackDamage.Value, modifier);
    public static int CompareMaxDef(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Greater(a, b, a.def.Value, b.def.Value, modifier);
    public static int CompareMinDef(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Smaller(a, b, a.def.Value, b.def.Value, modifier);
    public static int CompareMaxAcc(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, a.accuracy.Value, b.accuracy.Value, modifier);
    public static int CompareMinAcc(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, a.accuracy.Value, b.accuracy.Value, modifier);
    public static int CompareMaxFort(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Greater(a, b, a.fort.Value, b.fort.Value, modifier);
    public static int CompareMinFort(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) => Smaller(a, b, a.fort.Value, b.fort.Value, modifier);
    public static int CompareMaxCritChance(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, a.crit.Chance, b.crit.Chance, modifier);
    public static int CompareMinCritChance(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, a.crit.Chance, b.crit.Chance, modifier);

    /// <summary>The value is the time of one attack, so the faster unit has the smaller one.</summary>
    public static int CompareMaxAttackSpeed(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, a.GetAttackTime(), b.GetAttackTime(), modifier);
    /// <summary>
    /// The slower unit comes first: with attack times of 2 and 1, Greater puts the unit with 2 in
    /// front.
    /// </summary>
    public static int CompareMinAttackSpeed(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, a.GetAttackTime(), b.GetAttackTime(), modifier);

    /// <summary>
    /// EHP comes from UnitLogic and is worked out for both units on each call, before the modifier
    /// is asked. A modifier that decides the order therefore doesn't save the calculation.
    /// </summary>
    public static int CompareMaxEhp(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, UnitLogic.CalculateEhp(a), UnitLogic.CalculateEhp(b), modifier);
    public static int CompareMinEhp(UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, UnitLogic.CalculateEhp(a), UnitLogic.CalculateEhp(b), modifier);

    /// <summary>
    /// Needs the meta context because the DPS formula reads the global balance from its config.
    /// </summary>
    public static int CompareMaxDps(MetaContext meta, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, UnitLogic.CalculateDps(meta, a), UnitLogic.CalculateDps(meta, b), modifier);
    public static int CompareMinDps(MetaContext meta, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, UnitLogic.CalculateDps(meta, a), UnitLogic.CalculateDps(meta, b), modifier);
    /// <summary>
    /// Needs all contexts, since power looks up the unit's abilities by id and reads the config.
    /// Each call goes through the ability lists of both units, which adds up in a long sort.
    /// </summary>
    public static int CompareMaxPower(Contexts contexts, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, UnitLogic.CalculatePower(contexts, a), UnitLogic.CalculatePower(contexts, b), modifier);
    public static int CompareMinPower(Contexts contexts, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, UnitLogic.CalculatePower(contexts, a), UnitLogic.CalculatePower(contexts, b), modifier);
    /// <summary>
    /// Ranks by the abilities alone; units without any have 0 and come last unless another sum is
    /// negative.
    /// </summary>
    public static int CompareMaxMultPower(Contexts contexts, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, UnitLogic.CalculateMultPower(contexts, a), UnitLogic.CalculateMultPower(contexts, b), modifier);
    public static int CompareMinMultPower(Contexts contexts, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, UnitLogic.CalculateMultPower(contexts, a), UnitLogic.CalculateMultPower(contexts, b), modifier);

    static float HpPercent(UnitEntity unit) => unit.health.Value / unit.maxHealth.Value;

    /// <summary>
    /// Swaps the values but not the units, so the modifier still sees a and b in their own order
    /// and its answer isn't reversed. Values 30 and 20 reach Smaller as 20 and 30, which gives a
    /// negative result: a comes first.
    /// </summary>
    static int Greater(UnitEntity a, UnitEntity b, double valueOfA, double valueOfB, CompareModifier? modifier) => Smaller(a, b, valueOfB, valueOfA, modifier);

    static int Smaller(UnitEntity a, UnitEntity b, double valueOfA, double valueOfB, CompareModifier? modifier)
    {
        // Without a modifier the answer is 0, which leaves the decision to the values.
        int answer = modifier?.Invoke(a, b) ?? 0;
        // Equal values give 0. CompareTo also gives NaN a fixed place, below all numbers, which a
        // plain subtraction would not.
        return answer != 0 ? answer : valueOfA.CompareTo(valueOfB);
    }
}
