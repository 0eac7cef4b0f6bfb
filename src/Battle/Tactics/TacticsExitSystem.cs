namespace Tyrmoria.Battle;

public sealed class TacticsExitSystem : ISystem
{
    public TacticsExitSystem(Contexts contexts) { }
}
