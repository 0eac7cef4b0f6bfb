namespace Tyrmoria.Battle;

/// <summary>
/// One use of an ability. Between its cast and its impacts it may wait for the hit of its own
/// effect or projectile. The units that it reaches are then determined when the wait begins.
/// </summary>
public static partial class AbilityLogic
{
    /// <summary>Launches the ability's effect or projectile. Without one, the ability is applied in this frame.</summary>
    public static void MoveToApplyState(Contexts contexts, AbilityEntity ability)
    {
        AbilityData data = ability.abilityInfo.Data;
        if (data.HasAbilityFx())
            FxLogic.PlayAbilityFx(contexts, ability);
        else if (!data.HasProjectile() || !TryShoot(contexts, ability, data.ProjectileId!))
            ability.ReplaceAbilityState(AbilityState.Apply);
    }

    static bool TryShoot(Contexts contexts, AbilityEntity ability, string projectileId)
    {
        UnitEntity? target = AddApplyState(contexts, ability);
        if (target is null || contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } owner) return false;
        if (ProjectileLogic.CreateProjectile(contexts, projectileId, owner, target) is not { } projectile) return false;
        projectile.AddAbility(ability.id.Value);
        return true;
    }

    /// <summary>Determines the units that each effect reaches. Returns the first target found.</summary>
    public static UnitEntity? AddApplyState(Contexts contexts, AbilityEntity ability)
    {
        ListPoolComponent pools = contexts.meta.listPool.value;
        List<int> targets = pools.Integers.Claim();
        List<List<int>?> objects = pools.IntegerLists.Claim();
        UnitEntity? first = null;
        foreach (AbilityEffectData effect in ability.abilityInfo.Data.Effects)
        {
            UnitEntity? target = AbilityEffectTargetLogic.GetTarget(contexts, ability, effect);
            first ??= target;
            targets.Add(target?.id.Value ?? -1);
            objects.Add(target is null ? null : FindObjects(contexts, ability, effect, target));
        }
        // An interrupted earlier use may have left its preset.
        ReleaseApplyPreset(contexts, ability);
        ability.AddApplyPreset(objects, targets);
        return first;
    }

    static List<int>? FindObjects(Contexts contexts, AbilityEntity ability, AbilityEffectData effect, UnitEntity target)
    {
        ListPoolComponent pools = contexts.meta.listPool.value;
        List<UnitEntity>? units = AbilityEffectObjectLogic.GetObjects(contexts, ability, effect, target);
        if (units is null) return null;
        List<int>? ids = units.Count == 0 ? null : pools.Integers.Claim();
        foreach (UnitEntity unit in units) ids!.Add(unit.id.Value);
        pools.Units.Release(units);
        return ids;
    }

    /// <summary>Clears the state of a use that is over.</summary>
    public static void ClearCastState(Contexts contexts, AbilityEntity ability)
    {
        if (ability.hasAbilityState) ability.RemoveAbilityState();
        if (ability.hasTriggeredUnit) ability.RemoveTriggeredUnit();
        if (ability.hasCurrentTarget) ability.RemoveCurrentTarget();
        ReleaseApplyPreset(contexts, ability);
    }

    static void ReleaseApplyPreset(Contexts contexts, AbilityEntity ability)
    {
        if (!ability.hasApplyPreset) return;
        ListPoolComponent pools = contexts.meta.listPool.value;
        foreach (List<int>? ids in ability.applyPreset.Objects)
            if (ids is not null) pools.Integers.Release(ids);
        pools.IntegerLists.Release(ability.applyPreset.Objects);
        pools.Integers.Release(ability.applyPreset.Targets);
        ability.RemoveApplyPreset();
    }

    /// <summary>Ends a use that counts: the ability cools down.</summary>
    public static void FinalizeAbilityApply(Contexts contexts, AbilityEntity ability)
    {
        ClearCastState(contexts, ability);
        AddCooldown(ability);
        TryDestroyTempAbility(contexts, ability);
    }

    /// <summary>
    /// Ends a use that didn't take place. Only abilities that fire by themselves cool down, because they would never fire again without a cooldown.
    /// </summary>
    public static void CancelAbilityApply(Contexts contexts, AbilityEntity ability)
    {
        ClearCastState(contexts, ability);
        if (ability.ActivationType() is AbilityActivationType.Passive or AbilityActivationType.Interval) AddCooldown(ability);
        TryDestroyTempAbility(contexts, ability);
    }
}
