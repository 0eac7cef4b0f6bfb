namespace Tyrmoria.Battle;

public sealed class TacticsSystem : ISystem
{
    public TacticsSystem(Contexts contexts) { }
}
