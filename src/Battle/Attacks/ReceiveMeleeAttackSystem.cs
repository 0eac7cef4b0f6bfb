namespace Tyrmoria.Battle;

public sealed class ReceiveMeleeAttackSystem : ISystem
{
    public ReceiveMeleeAttackSystem(Contexts contexts) { }
}
