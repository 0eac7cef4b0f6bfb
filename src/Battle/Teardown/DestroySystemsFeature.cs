namespace Tyrmoria.Battle;

/// <summary>
/// Destroys what is marked as destroyed. A unit takes its abilities, impacts and texts along, so it comes first and they
/// go in the same pass.
/// </summary>
public sealed class DestroySystemsFeature : Feature
{
    public DestroySystemsFeature(Contexts contexts) : base("Destroy Systems")
    {
        Add(new UnitDestroySystem(contexts));
        Add(new AbilityDestroySystem(contexts));
        Add(new AbilityTriggerDestroySystem(contexts));
        Add(new AbilityImpactDestroySystem(contexts));
        Add(new ProjectileDestroySystem(contexts));
        Add(new FxDestroySystem(contexts));
        Add(new DestroySystem(contexts));
        Add(new ActionCleanupSystem(contexts));
    }
}
