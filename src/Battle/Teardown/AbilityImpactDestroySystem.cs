namespace Tyrmoria.Battle;

public sealed class AbilityImpactDestroySystem : ISystem
{
    public AbilityImpactDestroySystem(Contexts contexts) { }
}
