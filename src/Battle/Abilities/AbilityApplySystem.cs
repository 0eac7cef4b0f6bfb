namespace Tyrmoria.Battle;

public sealed class AbilityApplySystem : ISystem
{
    public AbilityApplySystem(Contexts contexts) { }
}
