using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A watched battle takes the time that the game takes.</summary>
sealed class EngineTimeService : ITimeService
{
    /// <summary>Into so many steps the frame is divided.</summary>
    public int Steps { get; private set; } = 1;

    /// <summary>
    /// A blow ends with a step. With longer ones the same squad wins another share of its fights, so neither a slow machine nor the doubled speed
    /// may lengthen them. A frame that is a little late is still one step, and a fast screen has a shorter one for each of its pictures.
    /// </summary>
    public void Divide() => Steps = Math.Max(1, (int)MathF.Round(GameTime.DeltaTime / HeadlessBattle.UsualStep));

    public float GetFrameDeltaTime() => GameTime.DeltaTime / Steps;
    public void ClearTimeScale() => GameTime.TimeScale = 1;
    public void SetTimeScale() => GameTime.TimeScale = 2;
}
