namespace Tyrmoria.Game;

/// <summary>
/// What has just come up and closes with a press anywhere. Whoever was still pressing his heroes' portraits when the fight ended, and presses on, hasn't
/// seen anything yet.
/// </summary>
struct FirstLook()
{
    const double Seconds = 0.7;

    double m_Since = double.PositiveInfinity;

    /// <summary>It can be seen now.</summary>
    public void Begin() => m_Since = GameTime.RealtimeSinceStartup;

    /// <summary>It has gone, or comes anew.</summary>
    public void Forget() => m_Since = double.PositiveInfinity;

    /// <summary>Long enough, and not with a press of a series that had begun before.</summary>
    public readonly bool IsOver => GameTime.RealtimeSinceStartup - m_Since >= Seconds + Pointers.SecondsOfSeries;
}
