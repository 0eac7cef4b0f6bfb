namespace Tyrmoria.Battle;

public sealed class HealSystem : ISystem
{
    public HealSystem(Contexts contexts) { }
}
