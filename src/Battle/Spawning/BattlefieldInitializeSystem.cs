namespace Tyrmoria.Battle;

public sealed class BattlefieldInitializeSystem : ISystem
{
    public BattlefieldInitializeSystem(Contexts contexts) { }
}
