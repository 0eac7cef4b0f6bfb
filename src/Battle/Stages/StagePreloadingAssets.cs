namespace Tyrmoria.Battle;

public sealed class StagePreloadingAssets : ISystem
{
    public StagePreloadingAssets(Contexts contexts) { }
}
