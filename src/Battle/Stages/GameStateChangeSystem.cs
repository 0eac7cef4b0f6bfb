namespace Tyrmoria.Battle;

public sealed class GameStateChangeSystem : ISystem
{
    public GameStateChangeSystem(Contexts contexts, BattleSystems systems) { }
}
