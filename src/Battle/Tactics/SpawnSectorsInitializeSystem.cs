namespace Tyrmoria.Battle;

public sealed class SpawnSectorsInitializeSystem : ISystem
{
    public SpawnSectorsInitializeSystem(Contexts contexts) { }
}
