namespace Tyrmoria.Battle;

public sealed class FxCreateSystem : ISystem
{
    public FxCreateSystem(Contexts contexts) { }
}
