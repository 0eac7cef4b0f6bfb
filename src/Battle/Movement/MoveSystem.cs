namespace Tyrmoria.Battle;

public sealed class MoveSystem : ISystem
{
    public MoveSystem(Contexts contexts) { }
}
