namespace Tyrmoria.Battle;

public sealed class UnitStepSpeedAnimationSystem : ISystem
{
    public UnitStepSpeedAnimationSystem(Contexts contexts) { }
}
