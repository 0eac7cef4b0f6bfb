namespace Tyrmoria.Battle;

public sealed class ActionUpdateSystem : ISystem
{
    public ActionUpdateSystem(Contexts contexts) { }
}
