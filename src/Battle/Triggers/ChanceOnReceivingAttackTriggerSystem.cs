namespace Tyrmoria.Battle;

public sealed class ChanceOnReceivingAttackTriggerSystem : ISystem
{
    public ChanceOnReceivingAttackTriggerSystem(Contexts contexts) { }
}
