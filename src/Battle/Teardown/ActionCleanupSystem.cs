namespace Tyrmoria.Battle;

/// <summary>Destroys the actions that have ended, after all systems have seen their end.</summary>
public sealed class ActionCleanupSystem(Contexts contexts) : ICleanupSystem
{
    readonly Group<ActionEntity> m_Completed = contexts.action.GetGroup(ActionMatcher.Completed);
    readonly List<ActionEntity> _buffer = new(48);

    public void Cleanup()
    {
        if (m_Completed.Count == 0) return;
        foreach (ActionEntity action in m_Completed.GetEntities(_buffer)) action.Destroy();
    }
}
