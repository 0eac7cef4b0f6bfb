namespace Tyrmoria.Game;

/// <summary>The mark of something that can be done for a while. When that is over it goes out by itself.</summary>
public sealed class TimedRedPoint : Behaviour
{
    double m_Until;

    /// <param name="left">nothing, or less: there is nothing to do</param>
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
