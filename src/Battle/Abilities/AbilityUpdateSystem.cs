namespace Tyrmoria.Battle;

public sealed class AbilityUpdateSystem : ISystem
{
    public AbilityUpdateSystem(Contexts contexts) { }
}
