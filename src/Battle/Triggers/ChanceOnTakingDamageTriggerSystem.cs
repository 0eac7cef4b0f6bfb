namespace Tyrmoria.Battle;

public sealed class ChanceOnTakingDamageTriggerSystem : ISystem
{
    public ChanceOnTakingDamageTriggerSystem(Contexts contexts) { }
}
