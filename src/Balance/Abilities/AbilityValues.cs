using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One number for each ability level, level 1 first. Levels beyond the list use its last number.</summary>
public sealed class AbilityFloats(float[] data)
{
    public readonly float[] m_Data = data.Length == 0 ? [0] : data;

    public float Value(int level) => m_Data[Math.Clamp(level - 1, 0, m_Data.Length - 1)];
}

/// <summary>As <see cref="AbilityFloats"/>, for counts and levels.</summary>
public sealed class AbilityIntegers(int[] data)
{
    public readonly int[] m_Data = data.Length == 0 ? [0] : data;

    public int Value(int level) => m_Data[Math.Clamp(level - 1, 0, m_Data.Length - 1)];
}

static class AbilityValueReading
{
    public static AbilityFloats Floats(this JsonElement json, string key) => new(json.Numbers(key));

    /// <summary>Shares of a whole: each number is brought between 0 and 1.</summary>
    public static AbilityFloats Shares(this JsonElement json, string key) =>
        new(json.List(key, static element => Math.Clamp(element.AsFloat(), 0, 1)));

    public static AbilityIntegers Integers(this JsonElement json, string key) => new(json.List(key, Reading.AsInt));
}
