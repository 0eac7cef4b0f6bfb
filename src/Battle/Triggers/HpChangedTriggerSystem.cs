namespace Tyrmoria.Battle;

public sealed class HpChangedTriggerSystem : ISystem
{
    public HpChangedTriggerSystem(Contexts contexts) { }
}
