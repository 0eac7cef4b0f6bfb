namespace Tyrmoria.Battle;

public sealed class IdSystem : ISystem
{
    public IdSystem(Contexts contexts) { }
}
