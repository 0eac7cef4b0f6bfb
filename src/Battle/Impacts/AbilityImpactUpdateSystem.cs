namespace Tyrmoria.Battle;

/// <summary>Advances lasting impacts: a tick each second, and the end. A tick that is due at the end still happens.</summary>
public sealed class AbilityImpactUpdateSystem(Contexts contexts) : IExecuteSystem
{
    readonly Group<AbilityImpactEntity> m_Ticking = contexts.abilityImpact.GetGroup(AbilityImpactMatcher.TickTime.NoneOf(AbilityImpactMatcher.Destroyed));
    readonly Group<AbilityImpactEntity> m_Lasting = contexts.abilityImpact.GetGroup(
        AbilityImpactMatcher.AllOf(AbilityImpactMatcher.Time, AbilityImpactMatcher.Duration).NoneOf(AbilityImpactMatcher.Destroyed));
    readonly List<AbilityImpactEntity> _buffer = new(128);

    public void Execute()
    {
        float delta = contexts.gameState.deltaTime.Value;
        foreach (AbilityImpactEntity impact in m_Ticking.GetEntities(_buffer)) Tick(impact, delta);
        foreach (AbilityImpactEntity impact in m_Lasting.GetEntities(_buffer))
        {
            float time = impact.time.Value + delta;
            impact.ReplaceTime(time);
            if (time < impact.duration.Value) continue;
            impact.isDestroyed = true;
            // A buff is a share of the attribute. If it is renewed in this frame, the old bonus must be removed first, or the buff would grow each time.
            if (impact.hasAttributeBonus) UnitLogic.RemoveImpactOverTime(contexts, impact);
        }
    }

    void Tick(AbilityImpactEntity impact, float delta)
    {
        int ticks = impact.hasTicksElapsed ? impact.ticksElapsed.Value : 0;
        float time = impact.tickTime.Value + delta;
        for (; time >= 1 && impact.duration.Value >= ticks; time--)
        {
            AbilityImpactLogic.ApplyAttributes(contexts, impact);
            impact.ReplaceTicksElapsed(++ticks);
        }
        impact.ReplaceTickTime(time);
    }
}
