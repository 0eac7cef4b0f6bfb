namespace Tyrmoria.Battle;

/// <summary>The abilities of one unit: whether it may use them, and which of them are switched on.</summary>
public static partial class UnitLogic
{
    public static bool CanApplyAbility(UnitEntity unit, AbilityEntity ability)
    {
        if (ability.ActivationType() == AbilityActivationType.Passive) return true;
        if (ability.abilityInfo.Data.IsUltimate() && !unit.HasManaForUltimate()) return false;
        return unit.CanCastAbilities();
    }

    /// <summary>Whether a cast is waiting that the unit could begin now, so that it need not attack.</summary>
    public static bool HasTriggeredAnimationAbilities(UnitEntity unit, AbilityContext context)
    {
        if (!unit.hasTriggeredAbilities) return false;
        foreach (int id in unit.triggeredAbilities.List)
        {
            if (context.GetEntityWithId(id) is not { isDeactivated: false, isDestroyed: false, isCompleted: false } ability) continue;
            AbilityData data = ability.abilityInfo.Data;
            if (data.IsUltimate() && !unit.HasManaForUltimate()) continue;
            if (data.HasUnitAnimation() && unit.HasAnimationClip(data.Animation!)) return true;
        }
        return false;
    }

    public static void DeactivateAbilities(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasAbilities) return;
        foreach (int id in unit.abilities.List)
            if (contexts.ability.GetEntityWithId(id) is { } ability) ability.isDeactivated = true;
    }

    /// <summary>The player's units carry their abilities into the next stage.</summary>
    public static void ActivateAbilitiesOnNextStageStart(Contexts contexts, UnitEntity unit)
    {
        if (!unit.hasAbilities) return;
        foreach (int id in unit.abilities.List)
        {
            if (contexts.ability.GetEntityWithId(id) is not { isDeactivated: true } ability) continue;
            ability.isDeactivated = false;
            AbilityActivationType activation = ability.ActivationType();
            bool isHeldByPlayer = ability.abilityInfo.Data.IsUltimate() && !contexts.gameState.isAutoBattle;
            if (activation == AbilityActivationType.Passive || (activation == AbilityActivationType.Interval && !isHeldByPlayer))
                AbilityLogic.AddCooldown(ability);
        }
    }

    /// <summary>A summoned unit has appeared and joins the fight.</summary>
    public static void OnSummon(Contexts contexts, UnitEntity unit)
    {
        unit.isSummoning = false;
        unit.isActive = true;
        unit.isAttackFindTarget = true;
        unit.ReplaceAnimation(UnitAnimationName.Idle);
        contexts.gameState.statistics.Value?.AddSummonedUnit(unit);
        if (!unit.hasAbilities) return;
        foreach (int id in unit.abilities.List)
            if (contexts.ability.GetEntityWithId(id) is { } ability) ability.isDeactivated = false;
    }

    public static void RemoveAbility(Contexts contexts, UnitEntity unit, int abilityId)
    {
        if (!unit.hasAbilities || !unit.abilities.List.Remove(abilityId) || unit.abilities.List.Count > 0) return;
        contexts.meta.listPool.value.Integers.Release(unit.abilities.List);
        unit.RemoveAbilities();
    }

    /// <summary>Takes back an ability that has not been cast yet.</summary>
    public static void RemoveFromTriggeredAbilities(Contexts contexts, UnitEntity unit, int abilityId)
    {
        if (!unit.hasTriggeredAbilities || !unit.triggeredAbilities.List.Remove(abilityId)) return;
        DropEmptyQueue(contexts, unit);
        // It may have kept itself free for this cast, and would stand there for good.
        bool isBusy = unit.hasAction && contexts.action.GetEntityWithId(unit.action.Id) is not null;
        if (!isBusy && unit.IsAlive()) unit.isChangeState = true;
    }

    /// <summary>A unit without waiting abilities has no queue.</summary>
    public static void DropEmptyQueue(Contexts contexts, UnitEntity unit)
    {
        if (unit.triggeredAbilities.List.Count > 0) return;
        contexts.meta.listPool.value.Integers.Release(unit.triggeredAbilities.List);
        unit.RemoveTriggeredAbilities();
    }

    /// <summary>The unit stands idle and looks for a target again a moment later.</summary>
    public static void FindTargetWithDelay(Contexts contexts, UnitEntity unit)
    {
        UnitResetLogic.DoDestroyCurrentAction(contexts, unit);
        unit.ReplaceAnimation(UnitAnimationName.Idle);
        StartAction(contexts, unit, ActionType.UnitIdleFindTarget, BattleConstants.IdleFindTargetDelay);
    }
}
