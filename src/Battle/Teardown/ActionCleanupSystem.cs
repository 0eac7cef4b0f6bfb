namespace Tyrmoria.Battle;

/// <summary>Destroys the actions that have ended, after everybody could see it.</summary>
public sealed class ActionCleanupSystem(Contexts contexts) : ICleanupSystem
{
    readonly Group<ActionEntity> _completed = contexts.action.GetGroup(ActionMatcher.Completed);
    readonly List<ActionEntity> _buffer = new(48);

    public void Cleanup()
    {
        if (_completed.Count == 0) return;
        foreach (ActionEntity action in _completed.GetEntities(_buffer)) action.Destroy();
    }
}
