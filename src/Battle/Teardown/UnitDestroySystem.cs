namespace Tyrmoria.Battle;

public sealed class UnitDestroySystem : ISystem
{
    public UnitDestroySystem(Contexts contexts) { }
}
