namespace Tyrmoria.Battle;

/// <summary>Every frame takes the same time.</summary>
public sealed class SteppedTimeService(float frameSeconds = 1f / 60) : ITimeService
{
    int m_Scale = 1;

    public float GetFrameDeltaTime() => frameSeconds * m_Scale;
    public void ClearTimeScale() => m_Scale = 1;
    public void SetTimeScale() => m_Scale = 2;
}
