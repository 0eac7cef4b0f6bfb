/*
 * Filters one sample at a time with coefficients from Set and two remembered states. Each of Low,
 * High, Band and Bell advances those states, so call just one of them per sample, and keep one
 * filter per channel. A default instance has to be Set before use.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>A state variable filter: low, high and band at once, and stable while its frequency moves fast.</summary>
struct StateFilter
{
    double m_Damping, m_A1, m_A2, m_A3, m_S1, m_S2;

    public StateFilter(double hertz, double q) => Set(hertz, q);

    public void Set(double hertz, double q)
    {
        // The upper limit stays below half the sample rate, where the tangent would run to
        // infinity.
        double g = Math.Tan(Math.PI * Math.Clamp(hertz, 10, 20000) / StereoBuffer.Rate);
        m_Damping = 1 / q;
        m_A1 = 1 / (1 + g * (g + m_Damping));
        m_A2 = g * m_A1;
        m_A3 = g * m_A2;
    }

    void Step(double x, out double band, out double low)
    {
        double v3 = x - m_S2;
        band = m_A1 * m_S1 + m_A2 * v3;
        low = m_S2 + m_A2 * m_S1 + m_A3 * v3;
        m_S1 = 2 * band - m_S1;
        m_S2 = 2 * low - m_S2;
    }

    public double Low(double x) { Step(x, out _, out double low); return low; }
    public double High(double x) { Step(x, out double band, out double low); return x - m_Damping * band - low; }
    /// <summary>
    /// Multiplied by the damping, the band has a gain of 1 at its centre whatever the q.
    /// </summary>
    public double Band(double x) { Step(x, out double band, out _); return m_Damping * band; }
    public double Bell(double x, double gain) { Step(x, out double band, out _); return x + (gain - 1) * m_Damping * band; }
}
