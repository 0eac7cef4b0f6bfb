namespace Tyrmoria.Battle;

public sealed class AbilityCooldownSystem : ISystem
{
    public AbilityCooldownSystem(Contexts contexts) { }
}
