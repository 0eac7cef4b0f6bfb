using System.Collections;

namespace Tyrmoria.Entities.Generator;

/// <summary>An array that equals another one with the same items: the build skips what has not changed.</summary>
readonly struct Sequence<T>(IEnumerable<T> items) : IEquatable<Sequence<T>>, IReadOnlyList<T> where T : IEquatable<T>
{
    readonly T[] m_Items = items.ToArray();

    public int Count => m_Items.Length;
    public T this[int index] => m_Items[index];

    public bool Equals(Sequence<T> other) => m_Items.SequenceEqual(other.m_Items);
    public override bool Equals(object? other) => other is Sequence<T> sequence && Equals(sequence);
    public override int GetHashCode() => m_Items.Aggregate(17, (hash, item) => hash * 31 + item.GetHashCode());

    public IEnumerator<T> GetEnumerator() => ((IEnumerable<T>)m_Items).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => m_Items.GetEnumerator();
}
