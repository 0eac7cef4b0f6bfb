namespace Tyrmoria.Battle;

public sealed class ChanceOnUnitBecomeCorpseSystem : ISystem
{
    public ChanceOnUnitBecomeCorpseSystem(Contexts contexts) { }
}
