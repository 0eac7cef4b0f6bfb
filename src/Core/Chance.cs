namespace Tyrmoria.Core;

/// <summary>The random numbers for everything by chance that matters to a player. Tools set a seed, so that a run can be repeated exactly.</summary>
public static class Chance
{
    /// <summary>A generator with a seed may be used by one thread only.</summary>
    public static Random Dice { get; private set; } = Random.Shared;

    public static void Sow(int seed) => Dice = new Random(seed);

    /// <summary>An identifier that nobody else has.</summary>
    public static string NewId()
    {
        if (Dice == Random.Shared) return Guid.NewGuid().ToString();
        Span<byte> drawn = stackalloc byte[16];
        Dice.NextBytes(drawn);
        return new Guid(drawn).ToString();
    }
}
