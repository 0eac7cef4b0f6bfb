/*
 * Gives the gain of a voice at any moment after its start. The constructor resolves all times to
 * seconds once, scaled by play.Time, and At reads the curve without changing anything, so moments
 * may be asked for in any order.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>env=attack,decay,sustain,release: how a voice rises and falls.</summary>
readonly struct Envelope
{
    readonly double m_Attack, m_Sustain, m_Release, m_Gate;
    readonly bool m_FallsByItself;

    public readonly double Decay;
    public readonly double Seconds;

    public Envelope(RecipeLine line, in Play play)
    {
        double[] values = line.Numbers("env", ".001,.2", play);
        m_Attack = Math.Max(.0004, values[0] * play.Time);
        Decay = Math.Max(.002, (values.Length > 1 ? values[1] : .2) * play.Time);
        m_Sustain = values.Length > 2 ? values[2] : 0;
        m_Release = values.Length > 3 ? values[3] * play.Time : m_Sustain > 0 ? .05 : 0;
        m_Gate = play.Gate > 0 ? play.Gate : line.Number("len", 0, play) * play.Time;
        // With neither gate nor len, the gate closes when the decay ends.
        if (m_Gate <= 0) m_Gate = m_Attack + Decay;
        Seconds = m_Sustain > 0 ? m_Gate + m_Release : m_Release > 0 ? Math.Min(m_Attack + Decay, m_Gate + m_Release) : m_Attack + Decay;
        m_FallsByItself = line.Word is "pluck" or "body";
    }

    public double At(double time)
    {
        // Past the gate the level stays as it was at the gate and the release falls from there, so
        // an early release does not jump.
        double held = Held(Math.Min(time, m_Gate));
        return time > m_Gate && m_Release > 0 ? held * Fall((time - m_Gate) / m_Release) : held;
    }

    double Held(double time)
    {
        // A smooth S-curve: halfway through the attack it gives .25 * (3 - 1) = .5.
        if (time < m_Attack) return time / m_Attack * (time / m_Attack) * (3 - 2 * time / m_Attack);
        return m_FallsByItself ? 1 : m_Sustain + (1 - m_Sustain) * Fall((time - m_Attack) / Decay);
    }

    /// <summary>Falls by 40 dB and reaches zero at 1.</summary>
    static double Fall(double x) => x >= 1 ? 0 : (Math.Exp(-4.6052 * x) - .01) / .99;
}
