namespace Tyrmoria.Battle;

public sealed class RestartSystem : ISystem
{
    public RestartSystem(Contexts contexts, BattleSystems systems) { }
}
