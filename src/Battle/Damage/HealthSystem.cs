namespace Tyrmoria.Battle;

public sealed class HealthSystem : ISystem
{
    public HealthSystem(Contexts contexts) { }
}
