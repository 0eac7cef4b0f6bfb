using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Random numbers without a seed, so that no two battles are alike.</summary>
sealed class EngineRandomService : IRandomService
{
    /// <summary>A number from 0 to 1, both included.</summary>
    public float Value() => Core.Chance.Dice.Next((1 << 24) + 1) / (float)(1 << 24);

    public int Range(int min, int max) => max <= min ? min : Core.Chance.Dice.Next(min, max);
    public bool Chance(float chance) => chance >= Value();
}
