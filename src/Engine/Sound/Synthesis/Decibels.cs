namespace Tyrmoria.Engine.Synthesis;

static class Decibels
{
    public static double ToGain(double decibels) => Math.Pow(10, decibels / 20);

    /// <summary>Leaves everything below -4.4 dB alone and bends the rest under -1.2 dB.</summary>
    public static double SoftClip(double x)
    {
        const double knee = .6, top = .87;
        double size = Math.Abs(x);
        return size <= knee ? x : Math.Sign(x) * (knee + (top - knee) * Math.Tanh((size - knee) / (top - knee)));
    }
}
