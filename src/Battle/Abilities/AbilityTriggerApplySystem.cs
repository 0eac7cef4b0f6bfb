/*
 * Goes through the queue of each living unit whose triggered abilities changed and moves what can
 * start now to its cast or application. Entries that must wait keep their place and order.
 */
namespace Tyrmoria.Battle;

/// <summary>
/// Takes abilities out of their unit's queue. Abilities without a cast are all applied at once. Of the others, one at a time begins its cast, and only when the
/// unit's attack or cast has ended; an ultimate interrupts these.
/// </summary>
public sealed class AbilityTriggerApplySystem(Contexts contexts)
    : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.TriggeredAbilities))
{
    protected override bool Filter(UnitEntity unit) => unit.hasTriggeredAbilities && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units) EmptyQueue(unit);
    }

    void EmptyQueue(UnitEntity unit)
    {
        List<int> queue = unit.triggeredAbilities.List;
        bool isBusy = IsAttackingOrCasting(unit);
        bool hasCastStarted = false;
        // The index advances only past entries that stay, as a removal moves the next one into its
        // place. If A and C have casts, B has none and the unit is idle, the queue A, B, C starts
        // A, applies B and keeps C.
        for (int i = 0; i < queue.Count;)
        {
            if (contexts.ability.GetEntityWithId(queue[i]) is { } ability)
            {
                bool hasCast = HasCast(unit, ability.abilityInfo.Data);
                // An ultimate ignores a running attack or cast, but not a cast begun earlier in
                // this pass.
                bool mustWait = hasCast && (hasCastStarted || (isBusy && !ability.abilityInfo.Data.IsUltimate()));
                if (mustWait || !UnitLogic.CanApplyAbility(unit, ability))
                {
                    i++;
                    continue;
                }
                if (hasCast) ability.ReplaceAbilityState(AbilityState.Cast);
                else ApplyWithoutCast(unit, ability);
                hasCastStarted |= hasCast;
            }
            // Also reached for an id whose ability no longer exists, which drops it.
            queue.RemoveAt(i);
        }
        UnitLogic.DropEmptyQueue(contexts, unit);
    }

    void ApplyWithoutCast(UnitEntity unit, AbilityEntity ability)
    {
        AbilityLogic.MoveToApplyState(contexts, ability);
        SoundLogic.Play(contexts, ability.abilityInfo.Data.Sound, unit);
        AbilityTriggerLogic.TriggerUnitCast(contexts, ability);
        if (ability.abilityInfo.Data.IsUltimate()) unit.ReplaceMana(0);
    }

    /// <summary>
    /// If the unit lacks the clip, the ability is applied without a cast; AbilityCastSystem would
    /// cancel it.
    /// </summary>
    static bool HasCast(UnitEntity unit, AbilityData data) => data.HasUnitAnimation() && unit.HasAnimationClip(data.Animation!);

    bool IsAttackingOrCasting(UnitEntity unit) =>
        unit.hasAction && contexts.action.GetEntityWithId(unit.action.Id) is
        { isCompleted: false, hasActionType: true, actionType.Value: ActionType.UnitAttack or ActionType.UnitCastAbility };
}
