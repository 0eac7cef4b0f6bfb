namespace Tyrmoria.Battle;

public static partial class UnitLogic
{
    /// <summary>Creates an action and makes it the current one of the unit. The caller must end the previous action first.</summary>
    public static ActionEntity StartAction(Contexts contexts, UnitEntity unit, ActionType type, float duration, float hit = -1)
    {
        ActionEntity action = contexts.action.CreateAction(duration, hit);
        action.AddActionType(type);
        action.AddUnit(unit.id.Value);
        unit.ReplaceAction(action.id.Value);
        return action;
    }
}
