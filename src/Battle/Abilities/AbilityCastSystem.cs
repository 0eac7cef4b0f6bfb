/*
 * Starts the cast of each ability that enters the Cast state, or cancels the use. The owner must
 * still exist, be able to use the ability and have its animation clip, as things may have changed
 * since the ability left the queue. The clip supplies the duration and hit time of the action that
 * carries the ability's id.
 */
namespace Tyrmoria.Battle;

/// <summary>Starts casts.</summary>
public sealed class AbilityCastSystem(Contexts contexts)
    : ReactiveSystem<AbilityEntity>(contexts.ability.CreateCollector(AbilityMatcher.AbilityState))
{
    protected override bool Filter(AbilityEntity ability) => ability is { hasAbilityState: true, abilityState.Value: AbilityState.Cast };

    protected override void Execute(List<AbilityEntity> abilities)
    {
        foreach (AbilityEntity ability in abilities)
        {
            if (contexts.unit.GetEntityWithId(ability.owner.UnitId) is { } unit && UnitLogic.CanApplyAbility(unit, ability)
                && unit.animationsData.Clips.TryGetValue(ability.abilityInfo.Data.Animation!, out AnimationClipData clip))
                StartCast(unit, ability, clip);
            else
                AbilityLogic.CancelAbilityApply(contexts, ability);
        }
    }

    void StartCast(UnitEntity unit, AbilityEntity ability, AnimationClipData clip)
    {
        AbilityData data = ability.abilityInfo.Data;
        // Resets the unit first, so that the new action and animation are set afterwards and stay.
        UnitResetLogic.ResetForAbilityCast(contexts, unit);
        // The mana is spent when the cast starts, not at its hit.
        if (data.IsUltimate()) unit.ReplaceMana(0);

        UnitLogic.StartAction(contexts, unit, ActionType.UnitCastAbility, clip.Duration, clip.Hit).AddAbility(ability.id.Value);
        unit.ReplaceAnimation(data.Animation!);
        SoundLogic.Play(contexts, data.Sound, unit);
        AbilityTriggerLogic.TriggerUnitCast(contexts, ability);
    }
}
