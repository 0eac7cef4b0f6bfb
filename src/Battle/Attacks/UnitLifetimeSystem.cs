namespace Tyrmoria.Battle;

public sealed class UnitLifetimeSystem : ISystem
{
    public UnitLifetimeSystem(Contexts contexts) { }
}
