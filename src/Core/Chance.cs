namespace Tyrmoria.Core;

/// <summary>The dice for everything by chance that matters to a player. Tools sow them, so that what has happened can happen again.</summary>
public static class Chance
{
    /// <summary>Sown ones belong to one thread.</summary>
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
