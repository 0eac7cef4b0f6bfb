namespace Tyrmoria.Battle;

public sealed class FxUpdateSystem : ISystem
{
    public FxUpdateSystem(Contexts contexts) { }
}
