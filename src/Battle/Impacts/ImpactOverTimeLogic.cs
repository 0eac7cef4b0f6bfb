namespace Tyrmoria.Battle;

/// <summary>Lasting impacts: how they begin and stack, and what changes on the unit when they are added and removed.</summary>
public static class ImpactOverTimeLogic
{
    public static bool IsStackableImpact(AbilityImpactData data) => data is AbilityStackedImpactData;
    public static bool IsTickableImpact(AbilityImpactData data) => data.Kind.Ticks;

    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        AbilityImpactData data = impact.impactInfo.Data;
        if (TryStack(contexts, unit, data, ability))
        {
            impact.isDestroyed = true;
            return;
        }
        AddImpactValue(contexts, impact, ability, unit);
        impact.AddTime(0);
        impact.AddDuration(((IImpactOverTimeData)data).Duration(ability.abilityInfo.Level));
        if (IsStackableImpact(data)) impact.AddStacks(1);
        if (IsTickableImpact(data)) impact.AddTickTime(0);
        UnitLogic.AddImpactOverTime(contexts, unit, impact);
        if (IsTickableImpact(data)) AbilityImpactLogic.ApplyAttributes(contexts, impact);
        PlayFx(contexts, unit, impact);
    }

    /// <summary>Plays an effect once, or adds one that stays as long as the impact.</summary>
    public static void PlayFx(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact)
    {
        if (contexts.meta.config.value.Fx.GetById(impact.impactInfo.Data.m_ObjectFx) is not { } record) return;
        if (record.FxKind == VFxKind.Simple) FxLogic.PlaySimpleFx(contexts, unit, record.Id);
        else FxLogic.AttachCompoundFx(contexts, unit, record, impact);
    }

    /// <summary>Whether the same impact is already on the unit. If so, it gets another stack or begins again, and the new impact isn't needed.</summary>
    public static bool TryStack(Contexts contexts, UnitEntity unit, AbilityImpactData impactData, AbilityEntity ability)
    {
        if (UnitLogic.GetImpact(contexts, unit, impactData) is not { } existing) return false;
        IImpactOverTimeData overTime = (IImpactOverTimeData)impactData;
        int level = ability.abilityInfo.Level;
        if (IsStackableImpact(impactData))
        {
            int stacks = existing.hasStacks ? existing.stacks.Amount : 0;
            if (stacks >= overTime.MaxStacks(level)) return true;
            existing.ReplaceStacks(stacks + 1);
            existing.ReplaceDuration(existing.duration.Value + overTime.Duration(level));
            AddImpactValue(contexts, existing, ability, unit);
            if (unit.hasUnitViewController) unit.unitViewController.Value.OnImpactOverTimeAddedOrStacked(existing);
        }
        else
        {
            existing.ReplaceTime(0);
        }
        if (impactData.m_PlayObjectVFxOnStack) FxLogic.PlaySimpleFx(contexts, unit, impactData.m_ObjectFx);
        return true;
    }

    /// <summary>Adds the value of one application. It is calculated now, and ticks use the same value again.</summary>
    public static void AddImpactValue(Contexts contexts, AbilityImpactEntity impact, AbilityEntity ability, UnitEntity unit)
    {
        switch (impact.impactInfo.Data)
        {
            case AbilityImpactHotData data:
                impact.ReplaceHeal((impact.hasHeal ? impact.heal.Value : 0) + Value(data));
                break;
            case AbilityImpactDotData data:
                impact.ReplaceDamage((impact.hasDamage ? impact.damage.Value : 0) + Value(data), false, DamageSource.Ability);
                break;
            case AbilityImpactAttributeData data:
                ImpactAttributeLogic.ChangeAttribute(contexts, impact, data, ability, unit);
                break;
            case AbilityImpactVampirismData data:
                impact.ReplaceVampirism(data.m_Value.Value(ability.abilityInfo.Level));
                break;
        }

        float Value(AbilityStackedImpactData data) => ImpactLogic.CalculateAttributeValue(
            contexts, unit, data.m_AttributeSource, data.m_Attribute, ability, data.m_Value.Value(ability.abilityInfo.Level));
    }

    /// <summary>Stun, fear, taunt and sleep exclude one another, and each of them interrupts what the unit was doing.</summary>
    public static void OnAddedToUnit(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact)
    {
        if (unit.hasUnitViewController) unit.unitViewController.Value.OnImpactOverTimeAddedOrStacked(impact);
        switch (impact.impactInfo.Data.ImpactType)
        {
            case AbilityImpactType.Stun: ImpactStunLogic.OnAdded(contexts, unit); break;
            case AbilityImpactType.Silence: ImpactSilenceLogic.OnAdded(contexts, unit); break;
            case AbilityImpactType.Fear: ImpactFearLogic.OnAdded(contexts, unit, impact); break;
            case AbilityImpactType.Taunt: ImpactTauntLogic.OnAdded(contexts, unit, impact); break;
            case AbilityImpactType.Sleep: ImpactSleepLogic.OnAdded(contexts, unit); break;
            case AbilityImpactType.RedirectDamage: UnitLogic.DestroyOtherImpacts(contexts, unit, impact); break;
            case AbilityImpactType.Invulnerability: ImpactInvulnerabilityLogic.OnAdded(contexts, unit, impact); break;
        }
    }

    /// <summary>Called when one impact has left the unit: undoes what it changed.</summary>
    public static void OnImpactRemoved(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact)
    {
        if (unit.hasUnitViewController) unit.unitViewController.Value.OnImpactOverTimeRemoved(impact);
        if (impact.impactInfo.Data.ImpactType == AbilityImpactType.Invulnerability)
            ImpactInvulnerabilityLogic.RestoreInvulnerability(contexts, unit, impact);
        else
            ImpactAttributeLogic.RestoreUnitAttribute(unit, impact);
    }

    /// <summary>Called when the last impact of this type has left the unit.</summary>
    public static void OnRemovedFromUnit(UnitEntity unit, AbilityImpactType type)
    {
        if (!unit.IsAlive()) return;
        switch (type)
        {
            case AbilityImpactType.Stun or AbilityImpactType.Sleep: unit.isChangeState = true; break;
            case AbilityImpactType.Silence: ImpactSilenceLogic.OnRemoved(unit); break;
            case AbilityImpactType.Fear: ImpactFearLogic.OnRemoved(unit); break;
            case AbilityImpactType.Taunt: ImpactTauntLogic.OnRemoved(unit); break;
        }
    }
}
