namespace Tyrmoria.Battle;

public interface ITimeService
{
    /// <summary>Seconds of battle time since the last frame, the time scale included and never more than a battle can take in one step.</summary>
    float GetFrameDeltaTime();

    void ClearTimeScale();

    /// <summary>Doubles the speed.</summary>
    void SetTimeScale();
}
