namespace Tyrmoria.Battle;

public sealed class SpawnPreloadSystem : ISystem
{
    public SpawnPreloadSystem(Contexts contexts) { }
}
