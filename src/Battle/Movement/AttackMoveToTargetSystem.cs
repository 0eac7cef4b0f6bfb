namespace Tyrmoria.Battle;

public sealed class AttackMoveToTargetSystem : ISystem
{
    public AttackMoveToTargetSystem(Contexts contexts) { }
}
