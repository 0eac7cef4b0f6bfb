namespace Tyrmoria.Battle;

public sealed class ChanceOnAttackTriggerSystem : ISystem
{
    public ChanceOnAttackTriggerSystem(Contexts contexts) { }
}
