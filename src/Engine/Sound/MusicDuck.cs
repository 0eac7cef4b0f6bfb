namespace Tyrmoria.Engine;

/// <summary>Lowers the music for more important sounds, and raises it again by itself.</summary>
sealed class MusicDuck
{
    /// <summary>
    /// Seconds until a great blow may lower the music again. In a siege there is one
    /// every second, and the music would otherwise go up and down all the time.
    /// </summary>
    const float BlowPause = 4;

    float m_Depth = 1, m_Hold, m_Down, m_Back = 1, m_NextBlow;

    public float Gain { get; private set; } = 1;

    public void ForJingle(float seconds) => Start(0, seconds, .15f, 1.5f);

    public void ForBlow()
    {
        if (m_NextBlow > 0) return;
        m_NextBlow = BlowPause;
        Start(.6f, .4f, .05f, .6f);
    }

    void Start(float depth, float hold, float down, float back)
    {
        // A blow during a jingle must not bring the music back early.
        if (m_Hold > 0 && depth > m_Depth) return;
        (m_Depth, m_Hold, m_Down, m_Back) = (depth, hold, down, back);
    }

    public void Advance(float seconds)
    {
        m_NextBlow -= seconds;
        if (m_Hold > 0)
        {
            m_Hold -= seconds;
            Gain = Math.Min(Gain, Math.Max(m_Depth, Gain - seconds / m_Down));
        }
        else if (Gain < 1) Gain = Math.Min(1, Gain + seconds * (1 - m_Depth) / m_Back);
    }
}
