namespace Tyrmoria.Battle;

public sealed class AttackFindTargetSystem : ISystem
{
    public AttackFindTargetSystem(Contexts contexts) { }
}
