namespace Tyrmoria.Battle;

public sealed class CheckStageOverByKillSystem : ISystem
{
    public CheckStageOverByKillSystem(Contexts contexts) { }
}
