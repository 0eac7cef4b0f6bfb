namespace Tyrmoria.Battle;

public sealed class UnitSpawnSystem : ISystem
{
    public UnitSpawnSystem(Contexts contexts) { }
}
