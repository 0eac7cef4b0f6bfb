namespace Tyrmoria.Battle;

public sealed class AbilityImpactUpdateSystem : ISystem
{
    public AbilityImpactUpdateSystem(Contexts contexts) { }
}
