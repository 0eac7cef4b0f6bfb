namespace Tyrmoria.Battle;

public sealed class KillSystem : ISystem
{
    public KillSystem(Contexts contexts) { }
}
