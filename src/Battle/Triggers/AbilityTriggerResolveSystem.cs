namespace Tyrmoria.Battle;

public sealed class AbilityTriggerResolveSystem : ISystem
{
    public AbilityTriggerResolveSystem(Contexts contexts) { }
}
