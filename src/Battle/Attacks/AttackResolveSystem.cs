namespace Tyrmoria.Battle;

public sealed class AttackResolveSystem : ISystem
{
    public AttackResolveSystem(Contexts contexts) { }
}
