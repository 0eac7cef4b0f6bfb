namespace Tyrmoria.Battle;

/// <summary>The battle's only source of random numbers. With the same seed a battle is the same to its last number.</summary>
public interface IRandomService
{
    /// <summary>From 0 to 1.</summary>
    float Value();

    /// <summary>At least <paramref name="min"/> and less than <paramref name="max"/>.</summary>
    int Range(int min, int max);

    bool Chance(float chance);
}
