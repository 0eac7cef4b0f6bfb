namespace Tyrmoria.Battle;

public sealed class AttackReceivedTriggerSystem : ISystem
{
    public AttackReceivedTriggerSystem(Contexts contexts) { }
}
