/*
 * Reacts to abilities that enter the Apply state and creates an impact entity for each impact that
 * a reached unit doesn't resist. For each effect it finds a target, then the units around which
 * the impacts are built, either live or from the preset that AbilityLogic.AddApplyState stored
 * when a wait began. Preset entries are matched to effects by index, so both must keep the same
 * order. Each use ends in FinalizeAbilityApply, even if no effect found a target.
 */
namespace Tyrmoria.Battle;

/// <summary>Turns the effects of an ability into impacts on the units that they reach.</summary>
public sealed class AbilityApplySystem(Contexts contexts)
    : ReactiveSystem<AbilityEntity>(contexts.ability.CreateCollector(AbilityMatcher.AbilityState))
{
    /// <summary>
    /// The state may have changed or gone since the ability was collected, so its presence is
    /// tested before its value is read.
    /// </summary>
    protected override bool Filter(AbilityEntity ability) => ability is { hasAbilityState: true, abilityState.Value: AbilityState.Apply };

    protected override void Execute(List<AbilityEntity> abilities)
    {
        foreach (AbilityEntity ability in abilities)
        {
            AbilityEffectData[] effects = ability.abilityInfo.Data.Effects;
            for (int i = 0; i < effects.Length; i++) ApplyEffect(ability, effects[i], i);
            // Must come before the finalizing, which removes the state, the current target and the
            // preset.
            contexts.gameState.statistics.Value?.LogAbility(contexts, ability);
            AbilityLogic.FinalizeAbilityApply(contexts, ability);
        }
    }

    void ApplyEffect(AbilityEntity ability, AbilityEffectData effect, int index)
    {
        // Without a target or objects the effect is skipped whole, including its visual effects.
        if (FindTarget(ability, effect, index) is not { } target) return;
        if (FindObjects(ability, effect, index, target) is not { } objects) return;

        FxLogic.PlaySimpleFx(contexts, target, effect.m_ImpactTargetFx);
        // Comes after FindObjects, which leaves destroyed units out of a preset. Otherwise a
        // corpse that is both target and object would be lost to this effect.
        if (effect.m_Target.m_DestroyCorpse) DestroyCorpse(target);
        foreach (AbilityImpactData impact in effect.m_Impacts) FxLogic.PlaySimpleFx(contexts, target, impact.m_TargetFx);

        float factor = ScalableFactor(effect, ability.abilityInfo.Level, objects.Count);
        UnitEntity? owner = contexts.unit.GetEntityWithId(ability.owner.UnitId);
        foreach (UnitEntity unit in objects)
        {
            ApplyImpacts(ability, effect, unit, target, owner, factor);
            if (effect.m_Object.m_DestroyCorpse) DestroyCorpse(unit);
        }
        // The list belongs to this method once FindObjects returns it, so it goes back to the pool
        // here, after its last use.
        contexts.meta.listPool.value.Units.Release(objects);
    }

    void ApplyImpacts(AbilityEntity ability, AbilityEffectData effect, UnitEntity unit, UnitEntity target, UnitEntity? owner, float factor)
    {
        // Both counts serve the Resisted text, which appears only if the unit resisted as many
        // impacts as there are with a status. With two statuses, one resisted shows nothing and
        // two show the text. A status stopped by invulnerability counts as not resisted.
        int statuses = 0, resisted = 0;
        bool isReached = false;
        foreach (AbilityImpactData impact in effect.m_Impacts)
        {
            if (impact.HasStatus()) statuses++;
            if (!AbilityImpactLogic.IsStatusValid(contexts, impact, unit, owner))
            {
                resisted++;
                continue;
            }
            if (unit.HasInvulnerabilityFrom(impact.ImpactType)) continue;
            AbilityImpactEntity entity = contexts.abilityImpact.CreateEntity();
            entity.AddImpactInfo(impact);
            entity.AddAbility(ability.id.Value);
            entity.AddUnit(unit.id.Value);
            entity.AddAbilityTarget(target.id.Value);
            // A factor of 0 means that none is needed, so the component is left out.
            if (factor > 0) entity.AddScalableFactor(factor);
            isReached = true;
        }
        if (isReached) FxLogic.PlaySimpleFx(contexts, unit, effect.m_ImpactObjectFx);
        if (statuses > 0 && resisted == statuses) contexts.fx.CreateText(TextType.Resisted, 0, unit.id.Value);
    }

    /// <summary>
    /// A scalable effect that reaches more units than its maximum shares its strength among them. Returns 0 if no factor is needed.
    /// </summary>
    static float ScalableFactor(AbilityEffectData effect, int level, int count)
    {
        // With a maximum of 3 and 4 units reached, the factor is 3 / 4 = 0.75; with a maximum of 5
        // it is 0.
        int most = effect.m_MaxObjects.Value(level);
        return effect.m_IsScalable && most < count ? most / (float)count : 0;
    }

    UnitEntity? FindTarget(AbilityEntity ability, AbilityEffectData effect, int index)
    {
        if (!ability.hasApplyPreset) return AbilityEffectTargetLogic.GetTarget(contexts, ability, effect);
        List<int> targets = ability.applyPreset.Targets;
        return index < targets.Count ? contexts.unit.GetEntityWithId(targets[index]) : null;
    }

    /// <summary>A list from the pool, which the caller must release.</summary>
    List<UnitEntity>? FindObjects(AbilityEntity ability, AbilityEffectData effect, int index, UnitEntity target)
    {
        if (!ability.hasApplyPreset) return AbilityEffectObjectLogic.GetObjects(contexts, ability, effect, target);
        List<List<int>?> objects = ability.applyPreset.Objects;
        if (index >= objects.Count || objects[index] is not { } ids) return null;

        ListPool<UnitEntity> pool = contexts.meta.listPool.value.Units;
        List<UnitEntity> units = pool.Claim();
        foreach (int id in ids)
            if (contexts.unit.GetEntityWithId(id) is { isActive: true, isDestroyed: false } unit) units.Add(unit);
        // An empty list goes back to the pool here, because the caller releases only a list that
        // it receives.
        if (units.Count > 0) return units;
        pool.Release(units);
        return null;
    }

    static void DestroyCorpse(UnitEntity unit)
    {
        // Living units are left alone, so the flag in the record can't remove a fighter.
        if (!unit.isCorpse) return;
        unit.isActive = false;
        unit.isDestroyed = true;
    }
}
