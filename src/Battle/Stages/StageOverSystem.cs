namespace Tyrmoria.Battle;

public sealed class StageOverSystem : ISystem
{
    public StageOverSystem(Contexts contexts, BattleSystems systems) { }
}
