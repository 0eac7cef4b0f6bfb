namespace Tyrmoria.Battle;

public sealed class DestroySystem : ISystem
{
    public DestroySystem(Contexts contexts) { }
}
