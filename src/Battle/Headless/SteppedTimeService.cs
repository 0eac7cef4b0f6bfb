namespace Tyrmoria.Battle;

/// <summary>Every frame takes the same time.</summary>
public sealed class SteppedTimeService(float frameSeconds = 1f / 60) : ITimeService
{
    int _scale = 1;

    public float GetFrameDeltaTime() => frameSeconds * _scale;
    public void ClearTimeScale() => _scale = 1;
    public void SetTimeScale() => _scale = 2;
}
