namespace Tyrmoria.Game;

/// <summary>
/// Protects a screen that closes with a press anywhere, as long as the player hasn't seen it. Otherwise a player who still presses the heroes' portraits when
/// the fight ends would close it at once.
/// </summary>
struct FirstLook()
{
    const double Seconds = 0.7;

    double m_Since = double.PositiveInfinity;

    /// <summary>Call this when the screen becomes visible.</summary>
    public void Begin() => m_Since = GameTime.RealtimeSinceStartup;

    /// <summary>Call this when the screen closes, or before it appears again.</summary>
    public void Forget() => m_Since = double.PositiveInfinity;

    /// <summary>For how many seconds the screen has been visible.</summary>
    public readonly double Lasted => GameTime.RealtimeSinceStartup - m_Since;

    /// <summary>Whether the player has seen the screen long enough. A series of presses that had begun before doesn't count as seeing it.</summary>
    public readonly bool IsOver => Lasted >= Seconds + Pointers.SecondsOfSeries;
}
