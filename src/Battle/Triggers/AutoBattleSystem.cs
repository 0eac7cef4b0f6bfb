namespace Tyrmoria.Battle;

public sealed class AutoBattleSystem : ISystem
{
    public AutoBattleSystem(Contexts contexts) { }
}
