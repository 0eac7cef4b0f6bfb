namespace Tyrmoria.Battle;

/// <summary>Shows effects. What the battle asks for becomes an entity; the effect systems do the rest.</summary>
public static class FxLogic
{
    /// <summary>An effect that plays once on a unit. Records of other kinds are left out.</summary>
    public static void PlaySimpleFx(Contexts contexts, UnitEntity unit, string? fxId, bool inheritFlip = false)
    {
        if (string.IsNullOrEmpty(fxId)) return;
        if (contexts.meta.config.value.Fx.GetById(fxId) is { FxKind: VFxKind.Simple })
            contexts.fx.CreateFxOnUnit(fxId, unit, inheritFlip);
    }

    /// <summary>The effect of the ability itself. The ability applies when the effect hits, and at once when there is none.</summary>
    public static void PlayAbilityFx(Contexts contexts, AbilityEntity ability)
    {
        AbilityData data = ability.abilityInfo.Data;
        if (data.Activation?.ActivationType() == AbilityActivationType.Passive
            || contexts.meta.config.value.Fx.GetById(data.FxId) is not { FxKind: VFxKind.Ability } record)
        {
            ability.ReplaceAbilityState(AbilityState.Apply);
            return;
        }
        FxEntity fx = contexts.fx.CreateEntity();
        fx.AddFxDataId(record.Id);
        fx.AddAbility(ability.id.Value);
    }

    /// <summary>An effect that lasts as long as the impacts that share it.</summary>
    public static void AttachCompoundFx(Contexts contexts, UnitEntity unit, VFxData record, AbilityImpactEntity impact)
    {
        if (record.FxKind != VFxKind.Compound || impact.hasFxId) return;
        FxEntity? fx = FindRunning(contexts, unit, record.Id);
        if (fx is not null)
        {
            fx.ReplaceReferences((fx.hasReferences ? fx.references.Count : 0) + 1);
        }
        else
        {
            fx = contexts.fx.CreateFxOnUnit(record.Id, unit, false)!;
            fx.AddReferences(1);
        }
        impact.AddFxId(fx.id.Value);
    }

    static FxEntity? FindRunning(Contexts contexts, UnitEntity unit, string recordId)
    {
        if (!unit.hasFxList) return null;
        foreach (int id in unit.fxList.Value)
            if (contexts.fx.GetEntityWithId(id) is { isStopped: false, isDestroyed: false, hasFxDataId: true } fx && fx.fxDataId.Value == recordId)
                return fx;
        return null;
    }
}
