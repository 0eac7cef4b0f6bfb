/*
 * Registers the ability systems in the order in which an ability needs them. Those that fire
 * triggers come before the one that empties the units' queues, and casting and applying follow. An
 * ability without a cast or a wait can thus get from its queue to its impacts in one frame.
 */
namespace Tyrmoria.Battle;

/// <summary>The systems that an ability passes in a frame, from its trigger to the effects of its impacts.</summary>
public sealed class AbilitiesFeature : Feature
{
    public AbilitiesFeature(Contexts contexts) : base("Abilities")
    {
        Add(new AutoBattleSystem(contexts));
        Add(new AbilityUpdateSystem(contexts));
        Add(new AbilityCooldownSystem(contexts));
        Add(new ChanceOnReceivingAttackTriggerSystem(contexts));
        Add(new ChanceOnTakingDamageTriggerSystem(contexts));
        Add(new ChanceOnUnitDeathSystem(contexts));
        Add(new ChanceOnUnitBecomeCorpseSystem(contexts));
        Add(new ChanceOnUnitCastTriggerSystem(contexts));
        Add(new AttackGivenTriggerSystem(contexts));
        Add(new AttackReceivedTriggerSystem(contexts));
        Add(new HpChangedTriggerSystem(contexts));
        Add(new ChanceOnAttackTriggerSystem(contexts));
        Add(new AbilityImpactUpdateSystem(contexts));
        Add(new AbilityTriggerResolveSystem(contexts));
        // Sets the states Cast and Apply, to which the next two systems react, so it must precede
        // both.
        Add(new AbilityTriggerApplySystem(contexts));
        Add(new AbilityCastSystem(contexts));
        Add(new AbilityApplySystem(contexts));
        // Comes last because AbilityApplySystem has just created the impact entities.
        Add(new AbilityImpactApplySystem(contexts));
    }
}
