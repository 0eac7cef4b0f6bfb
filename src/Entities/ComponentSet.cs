using System.Runtime.CompilerServices;

namespace Tyrmoria.Entities;

/// <summary>Which of its context's components an entity holds, or which ones a matcher names: one bit each.</summary>
public readonly record struct ComponentSet(ulong Low, ulong High)
{
    public const int Capacity = 128;

    public bool IsEmpty => (Low | High) == 0;

    public static ComponentSet Of(int index) => index < 64 ? new(1UL << index, 0) : new(0, 1UL << index - 64);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Has(int index) => ((index < 64 ? Low : High) & 1UL << (index & 63)) != 0;

    public bool HasAll(in ComponentSet other) => (Low & other.Low) == other.Low && (High & other.High) == other.High;
    public bool HasAny(in ComponentSet other) => ((Low & other.Low) | (High & other.High)) != 0;

    public static ComponentSet operator |(in ComponentSet a, in ComponentSet b) => new(a.Low | b.Low, a.High | b.High);
    public static ComponentSet operator ^(in ComponentSet a, in ComponentSet b) => new(a.Low ^ b.Low, a.High ^ b.High);
}
