namespace Tyrmoria.Battle;

public sealed class UnitAnimationSystem : ISystem
{
    public UnitAnimationSystem(Contexts contexts) { }
}
