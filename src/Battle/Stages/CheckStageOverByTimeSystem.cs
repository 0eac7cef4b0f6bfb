namespace Tyrmoria.Battle;

public sealed class CheckStageOverByTimeSystem : ISystem
{
    public CheckStageOverByTimeSystem(Contexts contexts) { }
}
