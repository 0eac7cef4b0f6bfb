namespace Tyrmoria.Battle;

public sealed class ManaSystem : ISystem
{
    public ManaSystem(Contexts contexts) { }
}
