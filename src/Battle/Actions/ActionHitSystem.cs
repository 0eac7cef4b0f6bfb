namespace Tyrmoria.Battle;

public sealed class ActionHitSystem : ISystem
{
    public ActionHitSystem(Contexts contexts) { }
}
