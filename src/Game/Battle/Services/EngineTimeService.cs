using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The time of a battle that is shown on the screen: it follows the time of the game.</summary>
sealed class EngineTimeService : ITimeService
{
    /// <summary>Number of steps into which the frame is divided.</summary>
    public int Steps { get; private set; } = 1;

    /// <summary>
    /// Divides the frame into steps of about the usual length. Blows end with a step, so with longer steps the same
    /// squad would win more or fewer of its fights: neither a slow machine nor the doubled speed may lengthen them.
    /// A frame that is a little late is still one step, and at a high frame rate each frame is one shorter step.
    /// </summary>
    public void Divide() => Steps = Math.Max(1, (int)MathF.Round(GameTime.DeltaTime / HeadlessBattle.UsualStep));

    public float GetFrameDeltaTime() => GameTime.DeltaTime / Steps;
    public void ClearTimeScale() => GameTime.TimeScale = 1;
    public void SetTimeScale() => GameTime.TimeScale = 2;
}
