using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>No two battles are alike.</summary>
sealed class EngineRandomService : IRandomService
{
    /// <summary>Both ends are possible.</summary>
    public float Value() => Core.Chance.Dice.Next((1 << 24) + 1) / (float)(1 << 24);

    public int Range(int min, int max) => max <= min ? min : Core.Chance.Dice.Next(min, max);
    public bool Chance(float chance) => chance >= Value();
}
