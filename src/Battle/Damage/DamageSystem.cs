namespace Tyrmoria.Battle;

public sealed class DamageSystem : ISystem
{
    public DamageSystem(Contexts contexts) { }
}
