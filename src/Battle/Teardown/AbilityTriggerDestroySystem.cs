namespace Tyrmoria.Battle;

public sealed class AbilityTriggerDestroySystem : ISystem
{
    public AbilityTriggerDestroySystem(Contexts contexts) { }
}
