namespace Tyrmoria.Battle;

public sealed class SurrenderSystem : ISystem
{
    public SurrenderSystem(Contexts contexts) { }
}
