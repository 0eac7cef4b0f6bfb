namespace Tyrmoria.Engine;

/// <summary>Repeats what a button does for as long as it is held, ever faster.</summary>
sealed class Repeater : BehaviourOn<Button>
{
    const float UntilSecond = 0.4f, Slowest = 0.14f, Fastest = 0.04f, Faster = 0.9f;

    float m_Next, m_Pause;

    public Signal Held { get; } = new();

    protected override void Update()
    {
        if (!Home.IsHeld)
        {
            (m_Next, m_Pause) = (0, 0);
            return;
        }
        m_Next -= GameTime.SteadyDeltaTime;
        if (m_Next > 0) return;
        m_Next = m_Pause == 0 ? UntilSecond : m_Pause;
        m_Pause = m_Pause == 0 ? Slowest : MathF.Max(Fastest, m_Pause * Faster);
        Held.Raise();
    }
}
