namespace Tyrmoria.Battle;

public sealed class MissionInitializeSystem : ISystem
{
    public MissionInitializeSystem(Contexts contexts) { }
}
