namespace Tyrmoria.Game;

/// <summary>The mark of something that can be done for a while. It disappears by itself when the time is over.</summary>
public sealed class TimedRedPoint : Behaviour
{
    double m_Until;

    /// <param name="left">the remaining time; 0 or less hides the mark</param>
    public void Show(TimeSpan left)
    {
        m_Until = GameTime.RealtimeSinceStartup + left.TotalSeconds;
        Object.SetActive(left > TimeSpan.Zero);
    }

    protected override void Update()
    {
        if (GameTime.RealtimeSinceStartup >= m_Until) Object.SetActive(false);
    }
}
