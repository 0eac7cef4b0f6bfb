using System.Runtime.InteropServices;

namespace Tyrmoria.Battle;

public static partial class UnitComparers
{
    public static int CompareNearest(Vector3D position, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Smaller(a, b, Vector3D.DistanceSqrt(position, a.position.Value), Vector3D.DistanceSqrt(position, b.position.Value), modifier);

    public static int CompareFarthest(Vector3D position, UnitEntity a, UnitEntity b, CompareModifier? modifier = null) =>
        Greater(a, b, Vector3D.DistanceSqrt(position, a.position.Value), Vector3D.DistanceSqrt(position, b.position.Value), modifier);

    /// <summary>
    /// Sorts the few units of a battle in place. Equal units keep their order, so that a battle can
    /// be repeated. Unlike the sort of the framework, this one allocates no object for the comparer.
    /// </summary>
    public static void Sort<TOrder>(List<UnitEntity> units, TOrder order) where TOrder : struct, IComparer<UnitEntity>
    {
        Span<UnitEntity> span = CollectionsMarshal.AsSpan(units);
        for (int i = 1; i < span.Length; i++)
        {
            UnitEntity unit = span[i];
            int at = i;
            for (; at > 0 && order.Compare(span[at - 1], unit) > 0; at--) span[at] = span[at - 1];
            span[at] = unit;
        }
    }
}
