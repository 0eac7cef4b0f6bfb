using System.Runtime.InteropServices;

namespace Tyrmoria.Client;

/// <summary>What the hero wears, and the sets that are complete by it. The caller moves the items from and to the inventory.</summary>
public sealed partial class UnitInfo
{
    /// <summary>Raised when a hero's complete sets were determined anew.</summary>
    public static event Action? OnEquipmentSetUpdated;

    static readonly Dictionary<string, List<EquipmentPlayerItem>> m_EquipmentSetsCache = [];
    static readonly Stack<List<EquipmentPlayerItem>> m_ListPool = [];

    readonly HashSet<ItemQuality> m_EquippedSetQualitiesForQuest = [];

    /// <summary>In the order of the slots, so that the same items always give the same sums.</summary>
    public SortedDictionary<EquipmentType, EquipmentPlayerItem> m_Equipment { get; } = [];

    /// <summary>A set that is worn twice is listed twice.</summary>
    public List<EquipmentSetData> m_EquippedSets { get; } = [];

    public EquipmentPlayerItem? GetEquippedItem(EquipmentType type) => m_Equipment.GetValueOrDefault(type);

    /// <summary>Returns the item that was replaced.</summary>
    public EquipmentPlayerItem? EquipItem(EquipmentPlayerItem item)
    {
        EquipmentPlayerItem? before = UnequipItem(item.m_Data!.Type);
        m_Equipment.Add(item.m_Data.Type, item);
        item.SetEquipped(this);
        if (item.IsOfSet()) UpdateEquipmentSets();
        return before;
    }

    public EquipmentPlayerItem? UnequipItem(EquipmentType type)
    {
        if (!m_Equipment.Remove(type, out EquipmentPlayerItem? item)) return null;
        item.UnEquip();
        if (item.IsOfSet()) UpdateEquipmentSets();
        return item;
    }

    public void UpdateEquipmentSets()
    {
        m_EquippedSets.Clear();
        foreach (EquipmentPlayerItem item in m_Equipment.Values)
        {
            if (!item.IsOfSet()) continue;
            item.EquipmentSetProgress = 0;
            if (EquipmentSetsDataStorage.Instance.GetById(item.m_EquipmentSet) is not { RequiredItems: > 0 } set) continue;
            ref List<EquipmentPlayerItem>? worn = ref CollectionsMarshal.GetValueRefOrAddDefault(m_EquipmentSetsCache, set.Id, out _);
            worn ??= m_ListPool.TryPop(out List<EquipmentPlayerItem>? spare) ? spare : new(4);
            worn.Add(item);
            foreach (EquipmentPlayerItem part in worn) part.EquipmentSetProgress = worn.Count;
            if (worn.Count < set.RequiredItems) continue;
            m_EquippedSets.Add(set);
            worn.Clear();
        }
        foreach (List<EquipmentPlayerItem> worn in m_EquipmentSetsCache.Values)
        {
            worn.Clear();
            m_ListPool.Push(worn);
        }
        m_EquipmentSetsCache.Clear();
        OnEquipmentSetUpdated.RaiseSafely();
    }

    /// <summary>What the item's <see cref="EquipmentPlayerItem.EquipmentSetProgress"/> would be if this hero wore it.</summary>
    public int SetProgressWith(EquipmentPlayerItem item)
    {
        if (EquipmentSetsDataStorage.Instance.GetById(item.m_EquipmentSet) is not { RequiredItems: > 0 and var size }) return 0;
        int before = 0, after = 0;
        foreach ((EquipmentType slot, EquipmentPlayerItem worn) in m_Equipment)
        {
            if (worn.m_EquipmentSet != item.m_EquipmentSet) continue;
            if (slot < item.m_Data!.Type) before++;
            else if (slot > item.m_Data.Type) after++;
        }
        // Sets that are worn twice count in the order of the slots.
        return Math.Min(size, before % size + 1 + after);
    }

    /// <summary>Quests count a full set of each quality once for a hero and rank.</summary>
    public bool HasEquippedQualityForQuest(ItemQuality quality) => m_EquippedSetQualitiesForQuest.Contains(quality);
    public void AddEquippedQualityForQuest(ItemQuality quality) => m_EquippedSetQualitiesForQuest.Add(quality);
}
