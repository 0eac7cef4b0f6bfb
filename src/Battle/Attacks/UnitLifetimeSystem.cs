/*
 * Lowers the remaining lifetime of each active unit that has one, and marks the unit as killed
 * when nothing is left.
 */
namespace Tyrmoria.Battle;

/// <summary>Kills summoned units when their lifetime is over.</summary>
public sealed class UnitLifetimeSystem(Contexts contexts) : IExecuteSystem
{
    readonly Group<UnitEntity> m_Group = contexts.unit.GetGroup(UnitMatcher.AllOf(UnitMatcher.Lifetime, UnitMatcher.Active)
        .NoneOf(UnitMatcher.Killed, UnitMatcher.Destroyed, UnitMatcher.Corpse));
    readonly List<UnitEntity> _buffer = new(32);

    public void Execute()
    {
        if (m_Group.Count == 0) return;
        float delta = contexts.gameState.deltaTime.Value;
        foreach (UnitEntity unit in m_Group.GetEntities(_buffer))
        {
            float left = unit.lifetime.Value - delta;
            // Exactly 0 is the end too. With 0.02 left and a delta of 0.05 the unit is killed, and
            // the mark takes it out of the group.
            if (left > 0) unit.ReplaceLifetime(left);
            else unit.isKilled = true;
        }
    }
}
