namespace Tyrmoria.Battle;

/// <summary>Creates the entities of effects; the effect systems do the rest.</summary>
public static class FxLogic
{
    /// <summary>Plays an effect once on a unit. Records of other kinds are ignored.</summary>
    public static void PlaySimpleFx(Contexts contexts, UnitEntity unit, string? fxId, bool inheritFlip = false)
    {
        if (string.IsNullOrEmpty(fxId)) return;
        if (contexts.meta.config.value.Fx.GetById(fxId) is { FxKind: VFxKind.Simple })
            contexts.fx.CreateFxOnUnit(fxId, unit, inheritFlip);
    }

    /// <summary>Plays the ability's own effect. The ability is applied when the effect hits, or at once if there is none.</summary>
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

    /// <summary>Adds an effect that lasts as long as the impacts that share it.</summary>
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

    /// <summary>
    /// Searches all shared effects, because the unit's own list doesn't contain those
    /// of this frame yet. Otherwise two impacts at once would get an effect each.
    /// </summary>
    static FxEntity? FindRunning(Contexts contexts, UnitEntity unit, string recordId)
    {
        foreach (FxEntity fx in contexts.meta.groups.value.SharedFx)
            if (fx is { isStopped: false, isDestroyed: false } && fx.targetUnit.Id == unit.id.Value && fx.fxDataId.Value == recordId)
                return fx;
        return null;
    }
}
