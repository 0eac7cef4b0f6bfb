namespace Tyrmoria.Battle;

/// <summary>Moves the time of effects on. It runs in every state of the battle.</summary>
public sealed class FxUpdateSystem(Contexts contexts) : IExecuteSystem
{
    readonly Group<FxEntity> m_Running = contexts.fx.GetGroup(
        FxMatcher.AllOf(FxMatcher.Time, FxMatcher.Duration).NoneOf(FxMatcher.Destroyed, FxMatcher.Completed));
    readonly List<FxEntity> _buffer = new(128);

    public void Execute()
    {
        if (m_Running.Count == 0) return;
        float delta = contexts.gameState.deltaTime.Value;
        foreach (FxEntity fx in m_Running.GetEntities(_buffer))
        {
            float time = fx.time.Value + delta;
            fx.ReplaceTime(time);
            bool isOver = time >= fx.duration.Value;
            // One that is over before its hit hits at its end: the ability would wait for good.
            if (fx.hasHit && (isOver || time >= fx.hit.Time))
            {
                fx.RemoveHit();
                fx.isHitCompleted = true;
                // It will be gone before its hit is looked at in the next frame.
                if (isOver) FxHitSystem.Hit(contexts, fx);
            }
            if (isOver) fx.isCompleted = true;
        }
    }
}
