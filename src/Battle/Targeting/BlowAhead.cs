namespace Tyrmoria.Battle;

/// <summary>
/// Predicts the heavy blows that enemies deal at intervals. The player sees in advance which enemy aims and which heroes it will hit, and can still heal,
/// shield, or strike first. The battle itself doesn't use this.
/// </summary>
public static class BlowAhead
{
    /// <summary>How many seconds before its cast a blow is announced.</summary>
    const float Beforehand = 1.5f;

    /// <summary>The damage of a heavy blow, as a multiple of its owner's normal attack. Two such blows kill a hero in the back row.</summary>
    const float Heavy = 2;

    /// <summary>Adds the units that the enemy's next blow would hit at this moment; it may hit others when they move. Adds none if no blow is near.</summary>
    public static void AddStruck(Contexts contexts, UnitEntity enemy, ICollection<UnitEntity> struck)
    {
        if (!enemy.hasAbilities || !enemy.CanCastAbilities()) return;
        foreach (int id in enemy.abilities.List)
        {
            if (contexts.ability.GetEntityWithId(id) is not { isDeactivated: false, isDestroyed: false } ability || !IsNear(ability, enemy)) continue;
            foreach (AbilityEffectData effect in ability.abilityInfo.Data.Effects)
                if (IsForeseen(ability.abilityInfo.Data, effect) && IsHeavy(effect)) AddStruck(contexts, ability, effect, enemy, struck);
        }
    }

    /// <summary>
    /// Abilities that a unit has only for a time are left out: the unit shows them all that time. A boss's ultimate is announced when its cast begins.
    /// </summary>
    static bool IsNear(AbilityEntity ability, UnitEntity enemy) => !ability.hasSourceImpact && (ability.abilityInfo.Data.IsUltimate()
        ? ability is { hasAbilityState: true, abilityState.Value: AbilityState.Cast } && enemy.unitInfo.Data.IsEnemyBossByDefault()
        : ability.ActivationType() == AbilityActivationType.Interval && (!ability.hasCooldown || ability.cooldown.Value <= Beforehand));

    /// <summary>A blow against the nearest unit is no surprise. A random choice hasn't been made yet, and making it here would change the fight.</summary>
    static bool IsForeseen(AbilityData ability, AbilityEffectData effect)
    {
        if (effect.m_MaxObjects.Value(1) > 0 && effect.m_Object.m_Priority == AbilityEffectSubjectPriorityType.Random) return false;
        return effect.m_Target.m_Condition != AbilityEffectSubjectConditionType.AnyUnit || effect.m_Target.m_Priority switch
        {
            AbilityEffectSubjectPriorityType.Random => false,
            AbilityEffectSubjectPriorityType.Nearest => ability.IsUltimate(),
            _ => true
        };
    }

    static bool IsHeavy(AbilityEffectData effect)
    {
        float damage = 0;
        foreach (AbilityImpactData impact in effect.m_Impacts) damage += DamageOf(impact);
        return damage >= Heavy;
    }

    static float DamageOf(AbilityImpactData impact) => impact switch
    {
        AbilityImpactDamageData damage => damage.m_Value.Value(1),
        AbilityImpactDotData burn => burn.m_Value.Value(1) * MathF.Ceiling(burn.Duration(1)),
        _ => 0
    };

    static void AddStruck(Contexts contexts, AbilityEntity ability, AbilityEffectData effect, UnitEntity enemy, ICollection<UnitEntity> struck)
    {
        if (AbilityEffectTargetLogic.GetTarget(contexts, ability, effect) is not { } target) return;
        if (AbilityEffectObjectLogic.GetObjects(contexts, ability, effect, target) is not { } reached) return;
        foreach (UnitEntity unit in reached)
            if (unit.isSidePlayer != enemy.isSidePlayer) struck.Add(unit);
        contexts.meta.listPool.value.Units.Release(reached);
    }
}
