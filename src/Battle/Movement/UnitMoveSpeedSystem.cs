namespace Tyrmoria.Battle;

public sealed class UnitMoveSpeedSystem : ISystem
{
    public UnitMoveSpeedSystem(Contexts contexts) { }
}
