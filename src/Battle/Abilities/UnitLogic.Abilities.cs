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

    /// <summary>Whether the queue contains an ability whose cast could begin now, so that the unit needn't attack.</summary>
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

    /// <summary>Switches the abilities of the player's units on again, because the units keep them in the next stage.</summary>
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

    /// <summary>Called when a summoned unit has appeared: it joins the fight.</summary>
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

    /// <summary>Removes an ability from the queue before it is cast.</summary>
    public static void RemoveFromTriggeredAbilities(Contexts contexts, UnitEntity unit, int abilityId)
    {
        if (!unit.hasTriggeredAbilities || !unit.triggeredAbilities.List.Remove(abilityId)) return;
        DropEmptyQueue(contexts, unit);
        // The unit may have stayed free for this cast, and would otherwise stand idle forever.
        bool isBusy = unit.hasAction && contexts.action.GetEntityWithId(unit.action.Id) is not null;
        if (!isBusy && unit.IsAlive()) unit.isChangeState = true;
    }

    /// <summary>Releases an empty queue: a unit without waiting abilities has none.</summary>
    public static void DropEmptyQueue(Contexts contexts, UnitEntity unit)
    {
        if (unit.triggeredAbilities.List.Count > 0) return;
        contexts.meta.listPool.value.Integers.Release(unit.triggeredAbilities.List);
        unit.RemoveTriggeredAbilities();
    }

    /// <summary>Lets the unit stand idle and look for a target again a moment later.</summary>
    public static void FindTargetWithDelay(Contexts contexts, UnitEntity unit)
    {
        UnitResetLogic.DoDestroyCurrentAction(contexts, unit);
        unit.ReplaceAnimation(UnitAnimationName.Idle);
        StartAction(contexts, unit, ActionType.UnitIdleFindTarget, BattleConstants.IdleFindTargetDelay);
    }
}
