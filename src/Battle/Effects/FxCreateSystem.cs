namespace Tyrmoria.Battle;

/// <summary>Completes a new effect from its record: where it stands, what shows it, how long it lasts.</summary>
public sealed class FxCreateSystem(Contexts contexts) : ReactiveSystem<FxEntity>(contexts.fx.CreateCollector(FxMatcher.FxDataId))
{
    /// <summary>The most effects of one kind on a unit: further ones couldn't be seen.</summary>
    const int MostSimpleFx = 5;

    protected override bool Filter(FxEntity fx) => fx is { hasFxDataId: true, isDestroyed: false };

    protected override void Execute(List<FxEntity> effects)
    {
        foreach (FxEntity fx in effects)
            if (!TrySetUp(fx)) fx.isDestroyed = true;
    }

    /// <summary>False when there is nothing to show.</summary>
    bool TrySetUp(FxEntity fx)
    {
        if (contexts.meta.config.value.Fx.GetById(fx.fxDataId.Value) is not { } record) return false;
        if (record.FxKind == VFxKind.Ability) return TrySetUpAbilityFx(fx, record);
        if (!fx.hasTargetUnit || contexts.unit.GetEntityWithId(fx.targetUnit.Id) is not { } unit) return false;
        return record.FxKind switch
        {
            VFxKind.Simple => TrySetUpSimpleFx(fx, record, unit),
            VFxKind.Compound => TrySetUpCompoundFx(fx, record, unit),
            _ => false
        };
    }

    bool TrySetUpAbilityFx(FxEntity fx, VFxData record)
    {
        if (!fx.hasAbility || contexts.ability.GetEntityWithId(fx.ability.Id) is not { isDestroyed: false, isDeactivated: false } ability) return false;
        if (record.Duration == 0)
        {
            ability.ReplaceAbilityState(AbilityState.Apply);
            return false;
        }
        if (record.VFxType == VFxType.Unit) PlaceOnOwner(fx, ability);
        else PlaceOnGround(fx, record, ability);
        fx.AddAsset(record.GetTemplatePath());
        fx.AddTime(0);
        fx.AddDuration(record.Duration);
        fx.AddHit(record.Hit);
        SoundLogic.Play(contexts, record.Sound, ability.owner.UnitId);
        return true;
    }

    void PlaceOnOwner(FxEntity fx, AbilityEntity ability)
    {
        if (contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } owner) return;
        fx.AddPosition(owner.position.Value);
        fx.AddScale(owner.scale.Value);
        fx.isFlipped = owner.isFlipped;
    }

    /// <summary>The units that the ability reaches are determined now, so that it hits where the effect is seen.</summary>
    void PlaceOnGround(FxEntity fx, VFxData record, AbilityEntity ability)
    {
        UnitEntity? target = AbilityLogic.AddApplyState(contexts, ability);
        fx.AddPosition(record.VFxType == VFxType.Ground && target is not null ? target.position.Value : Vector3D.Zero);
    }

    bool TrySetUpSimpleFx(FxEntity fx, VFxData record, UnitEntity unit)
    {
        if (record.Duration == 0) return false;
        // On a dead unit the effect is shown, but not added to the unit's list.
        if (unit.IsAlive())
        {
            if (CountFx(unit, record.Id) >= MostSimpleFx) return false;
            AddToUnit(fx, unit);
        }
        fx.AddAsset(record.GetTemplatePath());
        fx.AddTime(0);
        fx.AddDuration(record.Duration);
        SoundLogic.Play(contexts, record.Sound, unit);
        return true;
    }

    /// <summary>Such an effect has no duration: it lasts until the impacts that share it have ended.</summary>
    bool TrySetUpCompoundFx(FxEntity fx, VFxData record, UnitEntity unit)
    {
        AddToUnit(fx, unit);
        fx.AddAsset(record.GetTemplatePath());
        SoundLogic.Play(contexts, record.Sound, unit);
        return true;
    }

    int CountFx(UnitEntity unit, string recordId)
    {
        if (!unit.hasFxList) return 0;
        int count = 0;
        foreach (int id in unit.fxList.Value)
            if (contexts.fx.GetEntityWithId(id) is { isDestroyed: false, hasFxDataId: true } fx && fx.fxDataId.Value == recordId) count++;
        return count;
    }

    void AddToUnit(FxEntity fx, UnitEntity unit)
    {
        List<int> list = unit.hasFxList ? unit.fxList.Value : contexts.meta.listPool.value.Integers.Claim();
        list.Add(fx.id.Value);
        unit.ReplaceFxList(list);
    }
}
