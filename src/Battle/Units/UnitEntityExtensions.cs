using System.Diagnostics.CodeAnalysis;

namespace Tyrmoria.Battle;

/// <summary>Questions about one unit.</summary>
public static class UnitEntityExtensions
{
    /// <summary>Whether the unit takes part in the fight.</summary>
    public static bool IsAlive([NotNullWhen(true)] this UnitEntity? unit) => unit is { isActive: true, isKilled: false, isDestroyed: false };

    public static bool IsInAttackRadius(this UnitEntity unit, UnitEntity target)
    {
        float reach = unit.colliderRadius.Value + target.colliderRadius.Value;
        return Vector3D.DistanceSqrt(unit.position.Value, target.position.Value) <= reach * reach;
    }

    /// <summary>Debuffs can push the sum below 0, but a unit can't walk backwards.</summary>
    public static float GetMoveSpeed(this UnitEntity unit) => Math.Max(unit.moveSpeed.Value, 0);

    /// <summary>Seconds that one attack takes. Buffs can push the sum to 0 and below, but an attack always takes some time.</summary>
    public static float GetAttackTime(this UnitEntity unit) =>
        unit.attackSpeed.Value > 0 ? unit.attackSpeed.Value : BattleConstants.LeastAttackTime;

    public static float GetAttributeValue(this UnitEntity unit, AttributeType type) => type switch
    {
        AttributeType.Hp => unit.health.Value,
        AttributeType.Atk => unit.attackDamage.Value,
        AttributeType.Def => unit.def.Value,
        AttributeType.Acc => unit.accuracy.Value,
        AttributeType.Fort => unit.fort.Value,
        AttributeType.CritChance => unit.crit.Chance,
        AttributeType.CritMult => unit.crit.Value,
        AttributeType.As => unit.GetAttackTime(),
        AttributeType.Ms => unit.GetMoveSpeed(),
        _ => 0
    };

    public static bool HasImpactsOfType(this UnitEntity unit, AbilityImpactType type) =>
        unit.hasImpactsOverTime && unit.impactsOverTime.Collection.ContainsKey((int)type);

    /// <summary>The ids of the unit's impacts of this type. The list belongs to the unit and changes when one of them ends.</summary>
    public static List<int>? GetImpactsOfType(this UnitEntity unit, AbilityImpactType type) =>
        unit.hasImpactsOverTime ? unit.impactsOverTime.Collection.GetValueOrDefault((int)type) : null;

    public static bool HasStun(this UnitEntity unit) => unit.HasImpactsOfType(AbilityImpactType.Stun);
    public static bool HasFear(this UnitEntity unit) => unit.HasImpactsOfType(AbilityImpactType.Fear);
    public static bool HasTaunt(this UnitEntity unit) => unit.HasImpactsOfType(AbilityImpactType.Taunt);
    public static bool HasSleep(this UnitEntity unit) => unit.HasImpactsOfType(AbilityImpactType.Sleep);

    public static bool CanCastAbilities(this UnitEntity unit)
    {
        if (!unit.hasImpactsOverTime) return true;
        foreach (ImpactKind state in ImpactKinds.States)
            if (unit.HasImpactsOfType(state.Type)) return false;
        return true;
    }

    public static bool HasInvulnerabilityFrom(this UnitEntity unit, AbilityImpactType type) =>
        unit.hasInvulnerability && unit.invulnerability.value.Has(type);

    public static bool HasManaForUltimate(this UnitEntity unit) => unit.mana.Value == BattleConstants.MaxMana;

    public static bool HasAnimationClip(this UnitEntity unit, string animationName) => unit.animationsData.Clips.ContainsKey(animationName);

    /// <summary>Whether this is still the action that the unit performs.</summary>
    public static bool HasActionId(this UnitEntity unit, int actionId) => unit.hasAction && unit.action.Id == actionId;
}
