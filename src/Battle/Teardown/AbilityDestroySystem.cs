namespace Tyrmoria.Battle;

public sealed class AbilityDestroySystem(Contexts contexts) : DestroyedSystem<AbilityEntity>(contexts, contexts.ability, AbilityMatcher.Destroyed)
{
    protected override void Release(AbilityEntity ability)
    {
        AbilityLogic.ClearCastState(Contexts, ability);
        if (!ability.hasOwner || Contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } unit) return;
        UnitLogic.RemoveFromTriggeredAbilities(Contexts, unit, ability.id.Value);
        UnitLogic.RemoveAbility(Contexts, unit, ability.id.Value);
    }
}
