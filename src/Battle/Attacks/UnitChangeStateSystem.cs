namespace Tyrmoria.Battle;

public sealed class UnitChangeStateSystem : ISystem
{
    public UnitChangeStateSystem(Contexts contexts) { }
}
