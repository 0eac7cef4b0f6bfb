namespace Tyrmoria.Battle;

public sealed class StageLoadingUnitsSystem : ISystem
{
    public StageLoadingUnitsSystem(Contexts contexts) { }
}
