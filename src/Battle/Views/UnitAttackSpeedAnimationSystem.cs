namespace Tyrmoria.Battle;

public sealed class UnitAttackSpeedAnimationSystem : ISystem
{
    public UnitAttackSpeedAnimationSystem(Contexts contexts) { }
}
