namespace Tyrmoria.Battle;

public sealed class StageClearStateSystem : ISystem
{
    public StageClearStateSystem(Contexts contexts, BattleSystems systems) { }
}
