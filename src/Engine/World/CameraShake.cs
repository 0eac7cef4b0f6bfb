using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>One shake that dies away by itself, and a constant one under it that lasts until it is stopped.</summary>
public sealed class CameraShake
{
    const float FadeIn = 0.3f;

    ShakePreset? m_Once, m_Constant;
    float m_Time, m_OnceLeft, m_Level, m_LevelChange;

    /// <summary>Starts a single shake, unless a stronger one is still going on.</summary>
    public void Shake(string preset)
    {
        if (ShakePreset.Find(preset) is not { } found) return;
        if (m_Once is { } present && present.Strength * m_OnceLeft * m_OnceLeft > found.Strength) return;
        m_Once = found;
        m_OnceLeft = 1;
    }

    public void StartConstant(string preset)
    {
        if (ShakePreset.Find(preset) is not { } found) return;
        m_Constant = found;
        m_LevelChange = 1 / FadeIn;
    }

    public void StopConstant(float fadeOut = 0) => m_LevelChange = fadeOut > 0 ? -1 / fadeOut : float.NegativeInfinity;

    /// <summary>Ends the single shake at once.</summary>
    public void Stop() => m_Once = null;

    /// <summary>Where the picture is now, in world units from its place.</summary>
    internal Vector2 Offset { get; private set; }

    internal void Advance(float seconds)
    {
        Offset = default;
        if (m_Once is null && m_Constant is null) return;
        m_Time += seconds;

        if (m_Once is { } once)
        {
            m_OnceLeft -= seconds / once.Seconds;
            if (m_OnceLeft <= 0) m_Once = null;
            else Add(once, m_OnceLeft * m_OnceLeft);
        }
        if (m_Constant is { } constant)
        {
            // While the game's time stands still nothing fades, not even a shake that is to end at once.
            if (seconds > 0) m_Level = Math.Clamp(m_Level + m_LevelChange * seconds, 0, 1);
            if (m_Level <= 0 && m_LevelChange < 0) m_Constant = null;
            else Add(constant, m_Level);
        }
    }

    void Add(ShakePreset preset, float level)
    {
        // Overlapping swings that never repeat in the same way look random, without random numbers.
        float t = m_Time * preset.Beats * MathF.Tau;
        Offset += new Vector2(MathF.Sin(t) + 0.5f * MathF.Sin(t * 1.73f + 1), MathF.Sin(t * 1.19f + 2) + 0.5f * MathF.Sin(t * 2.31f))
            * (preset.Strength * level / 1.5f);
    }
}
