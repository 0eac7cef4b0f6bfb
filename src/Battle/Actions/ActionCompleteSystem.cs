namespace Tyrmoria.Battle;

public sealed class ActionCompleteSystem : ISystem
{
    public ActionCompleteSystem(Contexts contexts) { }
}
