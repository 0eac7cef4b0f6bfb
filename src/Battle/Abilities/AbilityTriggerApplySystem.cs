namespace Tyrmoria.Battle;

public sealed class AbilityTriggerApplySystem : ISystem
{
    public AbilityTriggerApplySystem(Contexts contexts) { }
}
