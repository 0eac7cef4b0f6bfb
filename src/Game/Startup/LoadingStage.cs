namespace Tyrmoria.Game;

/// <summary>One step of the start. It reports itself when it has finished, with or without an error.</summary>
abstract class LoadingStage
{
    public enum State { None = 0, Loading = 1, Finished = 2 }

    public State CurrentState { get; private set; }

    /// <summary>Why the stage has failed; null after a success.</summary>
    public Error? Error { get; private set; }

    /// <summary>The part of this stage that is done, from 0 to 1.</summary>
    public float m_LocalProgress { get; private set; }

    public bool IsDone => CurrentState == State.Finished && Error is null;

    /// <summary>Undoes what a failed attempt has left behind.</summary>
    protected virtual void ResetBeforeRestart() { }

    protected abstract void OnStart();

    /// <summary>Called when the game restarts during the start. The requests have been stopped by then; everything else must be stopped here.</summary>
    public virtual void Abandon() { }

    /// <summary>Called once a frame while the stage runs.</summary>
    protected virtual void Update() { }

    public void Start()
    {
        if (CurrentState != State.None) return;
        m_LocalProgress = 0;
        CurrentState = State.Loading;
        Guard(OnStart);
    }

    public void Advance()
    {
        if (CurrentState == State.Loading) Guard(Update);
    }

    /// <summary>A stage that throws an exception has failed like any other, and can be tried again.</summary>
    void Guard(Action step)
    {
        try { step(); }
        catch (Exception reason) { Fail(GameErrorCode.LOAD_ERROR_02, reason); }
    }

    public void Restart()
    {
        CurrentState = State.None;
        Error = null;
        m_LocalProgress = 0;
        ResetBeforeRestart();
        Start();
    }

    protected void Finish(Error? error = null) => (CurrentState, Error) = (State.Finished, error);

    protected void Fail(GameErrorCode code, Exception reason, string? userData = null)
    {
        GameError error = new(code);
        error.SetException(reason);
        error.SetUserData(userData);
        Finish(error);
    }

    protected void SetLocalProgress(float progress) => m_LocalProgress = Math.Clamp(progress, 0, 1);
}
