namespace Tyrmoria.Battle;

public sealed class AbilityImpactApplySystem : ISystem
{
    public AbilityImpactApplySystem(Contexts contexts) { }
}
