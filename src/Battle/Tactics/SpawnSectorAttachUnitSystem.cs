namespace Tyrmoria.Battle;

public sealed class SpawnSectorAttachUnitSystem : ISystem
{
    public SpawnSectorAttachUnitSystem(Contexts contexts) { }
}
