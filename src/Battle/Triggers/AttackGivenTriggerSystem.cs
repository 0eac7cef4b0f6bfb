namespace Tyrmoria.Battle;

public sealed class AttackGivenTriggerSystem : ISystem
{
    public AttackGivenTriggerSystem(Contexts contexts) { }
}
