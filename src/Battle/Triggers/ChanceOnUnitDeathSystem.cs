namespace Tyrmoria.Battle;

public sealed class ChanceOnUnitDeathSystem : ISystem
{
    public ChanceOnUnitDeathSystem(Contexts contexts) { }
}
