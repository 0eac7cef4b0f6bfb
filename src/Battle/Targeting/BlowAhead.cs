namespace Tyrmoria.Battle;

/// <summary>
/// Heavy blows that enemies deal by the clock. A player sees before one falls who aims and whom it will strike: then he can still heal, shield, or
/// strike first. The battle itself knows nothing of it.
/// </summary>
public static class BlowAhead
{
    /// <summary>So many seconds before he raises his arm.</summary>
    const float Beforehand = 1.5f;

    /// <summary>In attacks of its owner. Two such blows bring down whoever stands at the back.</summary>
    const float Heavy = 2;

    /// <summary>Whom the enemy's next blow would strike by now; it may strike others when they move. Nobody while nothing threatens.</summary>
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

    /// <summary>What somebody has for a while shows itself for as long. A boss's ultimate is seen coming once he raises his arm.</summary>
    static bool IsNear(AbilityEntity ability, UnitEntity enemy) => !ability.hasSourceImpact && (ability.abilityInfo.Data.IsUltimate()
        ? ability is { hasAbilityState: true, abilityState.Value: AbilityState.Cast } && enemy.unitInfo.Data.IsEnemyBossByDefault()
        : ability.ActivationType() == AbilityActivationType.Interval && (!ability.hasCooldown || ability.cooldown.Value <= Beforehand));

    /// <summary>Who strikes the one before him surprises nobody. A random choice isn't made yet, and to make it here would change the fight.</summary>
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
