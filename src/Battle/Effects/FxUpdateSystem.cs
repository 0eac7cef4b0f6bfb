namespace Tyrmoria.Battle;

/// <summary>Advances the time of effects. It runs in every state of the battle.</summary>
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
            // An effect that ends before its hit time hits at its end. Otherwise its ability would wait forever.
            if (fx.hasHit && (isOver || time >= fx.hit.Time))
            {
                fx.RemoveHit();
                fx.isHitCompleted = true;
                // The effect will be destroyed before FxHitSystem could see the hit in the next frame.
                if (isOver) FxHitSystem.Hit(contexts, fx);
            }
            if (isOver) fx.isCompleted = true;
        }
    }
}
