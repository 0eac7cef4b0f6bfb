namespace Tyrmoria.Battle;

public sealed class UnitAddViewSystem : ISystem
{
    public UnitAddViewSystem(Contexts contexts) { }
}
