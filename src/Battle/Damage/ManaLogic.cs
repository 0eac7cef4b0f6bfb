namespace Tyrmoria.Battle;

public static class ManaLogic
{
    /// <summary>Lets the unit gain mana later in this frame.</summary>
    public static void Give(Contexts contexts, UnitEntity unit, int amount)
    {
        GameEntity message = contexts.game.CreateEntity();
        message.AddMana(amount);
        message.AddTargetUnit(unit.id.Value);
    }
}
