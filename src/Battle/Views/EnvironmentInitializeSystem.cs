namespace Tyrmoria.Battle;

public sealed class EnvironmentInitializeSystem : ISystem
{
    public EnvironmentInitializeSystem(Contexts contexts) { }
}
