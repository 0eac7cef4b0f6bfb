namespace Tyrmoria.Client;

/// <summary>One thing that the player does, or that has to happen, before the lesson goes on.</summary>
public abstract class TutorialStepBase
{
    SceneObject? m_InteractionLockObject;
    bool m_IsStarted, m_IsOver;
    string? m_Scene;

    /// <summary>Runs when the step is done, or at once when there is nothing left to do in it.</summary>
    public Action? OnCompleteCallback { get; set; }

    public abstract TutorialStepType GetStepType();

    /// <summary>Whether the step checks if it is done when this happens.</summary>
    public virtual bool Hears(TutorialStepType what) => what == GetStepType();

    /// <summary>Shows the player what to do.</summary>
    protected virtual void Start() { }

    /// <summary>Takes back what <see cref="Start"/> has begun, also when the step is passed over or the lesson interrupted.</summary>
    protected virtual void End() { }

    /// <summary>Asked when an event of the step's type arrives.</summary>
    public virtual bool IsCompleted() => true;

    /// <summary>False when the step is done already.</summary>
    public virtual bool IsValidForStart() => true;

    /// <summary>False when nothing in this scene can ever end the step; then the lesson is interrupted.</summary>
    public virtual bool CanEndIn(string scene) => scene == m_Scene;

    /// <summary>The lesson only waits: meanwhile the player can do everything as always.</summary>
    public virtual bool LeavesFree => false;

    /// <summary>The only object that a press may reach while this step runs; null when everything can be pressed.</summary>
    public SceneObject? GetInteractionLockObject() => m_InteractionLockObject;
    protected void SetInteractionLockObject(SceneObject? item) => m_InteractionLockObject = item;

    internal void Begin()
    {
        m_IsStarted = true;
        m_Scene = Scenes.ActiveName;
        Start();
    }

    /// <summary>True when the step is over, and its callback has run.</summary>
    internal bool PerformStep()
    {
        // The step's callback may close a dialog, which is an event again.
        if (m_IsOver || !IsCompleted()) return false;
        PassOver();
        return true;
    }

    /// <summary>Ends the step and calls its callback, whether or not there was anything to do.</summary>
    internal void PassOver()
    {
        m_IsOver = true;
        Leave();
        OnCompleteCallback?.Invoke();
    }

    internal void Leave()
    {
        if (!m_IsStarted) return;
        m_IsStarted = false;
        End();
        m_InteractionLockObject = null;
        TutorialManager.HideTutorialHand();
    }
}

public static class TutorialStepExtensions
{
    /// <summary>Sets the step's callback and returns the step, so that both fit in one expression.</summary>
    public static TStep OnComplete<TStep>(this TStep step, Action action) where TStep : TutorialStepBase
    {
        step.OnCompleteCallback = action;
        return step;
    }
}
