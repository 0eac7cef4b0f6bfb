namespace Tyrmoria.Battle;

public sealed class ActionCleanupSystem : ISystem
{
    public ActionCleanupSystem(Contexts contexts) { }
}
