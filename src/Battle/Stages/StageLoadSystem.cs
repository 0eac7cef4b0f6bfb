namespace Tyrmoria.Battle;

public sealed class StageLoadSystem : ISystem
{
    public StageLoadSystem(Contexts contexts) { }
}
