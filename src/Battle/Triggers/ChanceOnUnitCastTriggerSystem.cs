namespace Tyrmoria.Battle;

public sealed class ChanceOnUnitCastTriggerSystem : ISystem
{
    public ChanceOnUnitCastTriggerSystem(Contexts contexts) { }
}
