namespace Tyrmoria.Game;

/// <summary>One step of the start. It says itself when it is done, with an error or without.</summary>
abstract class LoadingStage
{
    public enum State { None = 0, Loading = 1, Finished = 2 }

    public State CurrentState { get; private set; }

    /// <summary>Why it failed; none means success.</summary>
    public Error? Error { get; private set; }

    /// <summary>Its own share that is done, from 0 to 1.</summary>
    public float m_LocalProgress { get; private set; }

    public bool IsDone => CurrentState == State.Finished && Error is null;

    /// <summary>Undoes what a failed attempt has left behind.</summary>
    protected virtual void ResetBeforeRestart() { }

    protected abstract void OnStart();

    /// <summary>Nobody waits for it any more. Calls of the request line have ended by then, and nothing else has.</summary>
    public virtual void Abandon() { }

    /// <summary>Once a frame while it works.</summary>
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

    /// <summary>One that stumbles has failed like any other, and can be tried again.</summary>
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
