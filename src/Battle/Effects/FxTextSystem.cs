namespace Tyrmoria.Battle;

public sealed class FxTextSystem : ISystem
{
    public FxTextSystem(Contexts contexts) { }
}
