namespace Tyrmoria.Battle;

public sealed class TacticsCompleteSystem : ISystem
{
    public TacticsCompleteSystem(Contexts contexts) { }
}
