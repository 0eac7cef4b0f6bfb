namespace Tyrmoria.Engine;

/// <summary>
/// A change over time. It runs by itself from the frame in which it was made, unless a <see cref="Sequence"/> takes it in.
/// It is over when it reached its end, was killed, or the object that it belongs to is gone.
/// </summary>
public abstract class Tween
{
    /// <summary>Rounding error of added frame times, in seconds: a tween that lacks less than this is at its end.</summary>
    const double Rounding = 1e-5;

    int m_Pass;
    bool m_IsEndless, m_BackAndForth, m_IsFresh = true, m_HasBegun, m_HasArrived;
    bool m_IsOver;
    double m_Time;
    float m_Delay;
    Action? m_OnStart, m_OnEnd;

    protected Tween() => Tweens.Add(this);

    /// <summary>The name under which <see cref="Tweens"/> finds it.</summary>
    public string? Id { get; private set; }

    public SceneObject? Owner { get; private set; }
    public bool IsPaused { get; private set; }
    public bool IsOver => m_IsOver || Whole is { IsOver: true };

    /// <summary>A routine yields this to go on after the tween's end, however the tween has ended.</summary>
    public Wait Ended => field ??= Wait.Until(() => IsOver);

    /// <summary>Seconds of one pass.</summary>
    internal float Length { get; private protected set; }

    /// <summary>The sequence that leads it, if any.</summary>
    internal Sequence? Whole { get; set; }

    internal bool InRealTime { get; private set; }

    /// <summary>Seconds with the delay.</summary>
    internal float Total => m_Delay + (m_IsEndless ? float.PositiveInfinity : Length);

    private protected Ease Ease { get; private set; }

    internal void SetEase(Ease ease) => Ease = ease;
    internal void SetId(string id) => Id = id;
    internal void SetOwner(SceneObject owner) => Owner = owner;
    internal void SetDelay(float seconds) => m_Delay = seconds;
    internal void SetRealTime() => InRealTime = true;
    internal void AddStart(Action action) => m_OnStart += action;
    internal void AddEnd(Action action) => m_OnEnd += action;

    internal void SetEndless(bool backAndForth) => (m_IsEndless, m_BackAndForth) = (true, backAndForth);

    public void Pause() => IsPaused = true;
    public void Resume() => IsPaused = false;

    /// <summary>Ends it where it stands. Its callbacks for the end are not called.</summary>
    public void Kill() => m_IsOver = true;

    /// <summary>Jumps to the end, with everything that happens on the way. An endless one ends with its present pass.</summary>
    public void Complete()
    {
        if (IsOver) return;
        Seek(m_IsEndless ? m_Delay + Length * (m_Pass + 1) : Total);
        Arrive();
        m_IsOver = true;
    }

    internal void Advance(float seconds)
    {
        if (Owner is { IsDestroyed: true }) Kill();
        if (IsOver || IsPaused) return;
        // The time of the frame in which the tween was created does not count.
        if (m_IsFresh) m_IsFresh = false;
        else m_Time += seconds;
        Seek(m_Time);
        if (m_Time < Total - Rounding || IsOver) return;
        Seek(Total);
        Arrive();
        m_IsOver = true;
    }

    /// <summary>Shows it as it stands after this time, with everything that happens until then.</summary>
    internal void Seek(double time)
    {
        if (IsOver || (time < m_Delay && !m_HasBegun)) return;
        if (!m_HasBegun)
        {
            m_HasBegun = true;
            Begin();
            m_OnStart?.Invoke();
        }

        double inside = Math.Clamp(time - m_Delay, 0, Total - m_Delay);
        int pass = m_IsEndless && Length > 0 ? (int)Math.Min(inside / Length, int.MaxValue) : 0;
        for (; m_Pass < pass && !IsOver; m_Pass++)
        {
            Show(IsBackwards ? 0 : Length);
            if (!m_BackAndForth) Show(0);
        }
        m_Pass = pass;
        float rest = (float)Math.Min(inside - (double)pass * Length, Length);
        if (!IsOver) Show(IsBackwards ? Length - rest : rest);
    }

    /// <summary>Resets the tween as if it had never begun, for a sequence that runs backwards or starts again.</summary>
    internal void Rewind()
    {
        if (!m_HasBegun || IsOver) return;
        Seek(0);
        m_HasBegun = m_HasArrived = false;
        m_Pass = 0;
    }

    /// <summary>Calls the callbacks for the end, once.</summary>
    internal void Arrive()
    {
        if (m_HasArrived || IsOver) return;
        m_HasArrived = true;
        m_OnEnd?.Invoke();
    }

    bool IsBackwards => m_BackAndForth && (m_Pass & 1) == 1;

    /// <summary>Remembers from where it starts.</summary>
    private protected abstract void Begin();

    /// <summary>Shows a moment of the pass, from 0 to <see cref="Length"/>.</summary>
    private protected abstract void Show(float time);
}
