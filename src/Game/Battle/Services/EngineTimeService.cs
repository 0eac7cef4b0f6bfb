using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A watched battle takes the time that the game takes.</summary>
sealed class EngineTimeService : ITimeService
{
    public float GetFrameDeltaTime() => GameTime.DeltaTime;
    public void ClearTimeScale() => GameTime.TimeScale = 1;
    public void SetTimeScale() => GameTime.TimeScale = 2;
}
