namespace Tyrmoria.Battle;

public sealed class FxDestroySystem : ISystem
{
    public FxDestroySystem(Contexts contexts) { }
}
