namespace Tyrmoria.Battle;

public sealed class AbilityDestroySystem : ISystem
{
    public AbilityDestroySystem(Contexts contexts) { }
}
