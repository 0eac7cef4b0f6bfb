namespace Tyrmoria.Battle;

public sealed class FxHitSystem : ISystem
{
    public FxHitSystem(Contexts contexts) { }
}
