using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>An order of unit kinds: bosses first, for example.</summary>
public sealed class AbilityPriorityModifierData : IDataStorageObject
{
    public string Id { get; private set; } = null!;

    /// <summary>The position of each unit kind in the order.</summary>
    public Dictionary<UnitKind, int> m_Priority { get; } = [];

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        int[] order = json.List("order", Reading.AsInt);
        for (int place = 0; place < order.Length; place++) m_Priority.TryAdd((UnitKind)order[place], place);
        return true;
    }

    public bool Contains(UnitKind kind) => m_Priority.ContainsKey(kind);

    /// <summary>Below 0 if <paramref name="a"/> comes first. Kinds without a position come after all others.</summary>
    public int Compare(UnitKind a, UnitKind b)
    {
        bool hasA = m_Priority.TryGetValue(a, out int placeA);
        bool hasB = m_Priority.TryGetValue(b, out int placeB);
        return hasA && hasB ? placeA.CompareTo(placeB) : hasB.CompareTo(hasA);
    }
}

public sealed class AbilityPriorityModifierDataStorage()
    : BaseDataStorage<AbilityPriorityModifierData, AbilityPriorityModifierDataStorage>("priority_modifiers");
