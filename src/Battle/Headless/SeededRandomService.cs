namespace Tyrmoria.Battle;

/// <summary>The same seed gives the same draws, on every machine and with every version of the framework.</summary>
public sealed class SeededRandomService(ulong seed) : IRandomService
{
    ulong _state = seed;

    public float Value() => (Next() >> 40) / (float)((1 << 24) - 1);
    public int Range(int min, int max) => max <= min ? min : min + (int)(((Next() >> 32) * (ulong)(max - min)) >> 32);
    public bool Chance(float chance) => chance >= Value();

    ulong Next()
    {
        // SplitMix64.
        ulong z = _state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
