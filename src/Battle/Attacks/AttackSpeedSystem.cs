namespace Tyrmoria.Battle;

public sealed class AttackSpeedSystem : ISystem
{
    public AttackSpeedSystem(Contexts contexts) { }
}
