namespace Tyrmoria.Battle;

public static partial class UnitLogic
{
    /// <summary>Makes a new step the one that the unit performs. Whatever it did before has to be ended first.</summary>
    public static ActionEntity StartAction(Contexts contexts, UnitEntity unit, ActionType type, float duration, float hit = -1)
    {
        ActionEntity action = contexts.action.CreateAction(duration, hit);
        action.AddActionType(type);
        action.AddUnit(unit.id.Value);
        unit.ReplaceAction(action.id.Value);
        return action;
    }
}
