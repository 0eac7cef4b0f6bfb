namespace Tyrmoria.Battle;

public sealed class AbilityCastSystem : ISystem
{
    public AbilityCastSystem(Contexts contexts) { }
}
