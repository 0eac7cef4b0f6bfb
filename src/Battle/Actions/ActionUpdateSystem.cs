/*
 * Moves each living action forward by the delta time, multiplied by its time scale if it has one,
 * and sets the marks to which ActionHitSystem and ActionCompleteSystem react.
 */
namespace Tyrmoria.Battle;

/// <summary>Advances the time of every action and marks it when it reaches its hit time and its end.</summary>
public sealed class ActionUpdateSystem(Contexts contexts) : IExecuteSystem
{
    readonly Group<ActionEntity> m_Group = contexts.action.GetGroup(ActionMatcher.Time.NoneOf(ActionMatcher.Destroyed));
    readonly List<ActionEntity> _buffer = new(48);

    public void Execute()
    {
        if (m_Group.Count == 0) return;
        float delta = contexts.gameState.deltaTime.Value;
        foreach (ActionEntity action in m_Group.GetEntities(_buffer))
        {
            // Without a duration there is nothing to wait for, so the action ends at once and its
            // time stands still.
            if (!action.hasDuration)
            {
                action.isCompleted = true;
                continue;
            }
            float time = action.time.Value + (action.hasTimeScale ? delta * action.timeScale.Value : delta);
            action.ReplaceTime(time);
            // Removing the hit makes it count once. A long step can pass both limits: from 0.3 to
            // 0.6, with a hit at 0.4 and a duration of 0.5, both marks are set in one run.
            if (action.hasHit && time >= action.hit.Time)
            {
                action.RemoveHit();
                action.isHitCompleted = true;
            }
            if (time >= action.duration.Value)
            {
                action.RemoveDuration();
                action.isCompleted = true;
            }
        }
    }
}
