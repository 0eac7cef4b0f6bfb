namespace Tyrmoria.Battle;

/// <summary>
/// Destroys what is marked as destroyed. A unit marks its abilities, impacts and texts as well, so units come first and the rest follows in the same pass.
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
