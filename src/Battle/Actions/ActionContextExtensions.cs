/*
 * Builds action entities whose time starts at 0 and is then advanced by ActionUpdateSystem.
 */
namespace Tyrmoria.Battle;

public static class ActionContextExtensions
{
    /// <summary>
    /// Without a duration, the action is completed at its first update.
    /// </summary>
    public static ActionEntity CreateAction(this ActionContext context)
    {
        ActionEntity action = context.CreateEntity();
        action.AddTime(0);
        return action;
    }

    /// <summary>If the hit time is below 0, the action never hits.</summary>
    public static ActionEntity CreateAction(this ActionContext context, float duration, float hit)
    {
        ActionEntity action = context.CreateAction();
        action.AddDuration(duration);
        // A hit at exactly 0 counts and comes with the first update.
        if (hit >= 0) action.AddHit(hit);
        return action;
    }
}
