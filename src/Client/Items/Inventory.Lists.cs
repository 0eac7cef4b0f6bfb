/*
 * Builds lists from the inventory's two stores, unworn items by slot and id and material stacks by
 * id, and adds the items that heroes wear where a caller needs them. Loose and Heroes supply the
 * items, and CompareItems sets the order wherever a list is sorted. Nothing here changes the
 * stores, and a list doesn't follow later changes, so a screen has to ask again after
 * OnInventoryChanged.
 */
namespace Tyrmoria.Client;

/// <summary>Lists for screens. Each call makes a new list.</summary>
public sealed partial class Inventory
{
    /// <summary>
    /// Looked up in the current profile at each use, so it follows a change of profile.
    /// </summary>
    static IEnumerable<UnitInfo> Heroes => PlayerProfile.Instance.PlayerHeroes.Values;
    /// <summary>
    /// This is a lazy view of the slots, not a copy: adding an item to the slot that is being
    /// enumerated makes the loop throw.
    /// </summary>
    IEnumerable<EquipmentPlayerItem> Loose => m_Equipment.Values.SelectMany(static items => items.Values);

    public EquipmentPlayerItem? GetEquipmentItem(string? id)
    {
        if (id is null) return null;
        // The id doesn't tell the slot, so each slot is tried in turn. Worn items aren't in these
        // dictionaries and give null.
        foreach (Dictionary<string, EquipmentPlayerItem> items in m_Equipment.Values)
            if (items.TryGetValue(id, out EquipmentPlayerItem? item)) return item;
        return null;
    }

    /// <summary>
    /// The type must be one of the six slots; the indexer throws for others, such as Unknown.
    /// </summary>
    public bool HasEquipment(EquipmentType type) => m_Equipment[type].Count > 0;

    public List<EquipmentPlayerItem> GetEquipment(EquipmentType type) => [.. m_Equipment[type].Values];

    /// <summary>What the hero could wear, including items that other heroes wear.</summary>
    public List<EquipmentPlayerItem> GetEquipmentForUnit(EquipmentType type, UnitInfo unit) =>
        [
            .. m_Equipment[type].Values,
            .. Heroes.Where(hero => hero.m_DbId != unit.m_DbId).Select(hero => hero.GetEquippedItem(type)).OfType<EquipmentPlayerItem>()
        ];

    public List<EquipmentPlayerItem> GetEquipmentItems(bool sort, bool includeEquipped)
    {
        List<EquipmentPlayerItem> items = [.. Loose];
        if (includeEquipped) items.AddRange(Heroes.SelectMany(static hero => hero.m_Equipment.Values));
        if (sort) items.Sort(CompareItems);
        return items;
    }

    /// <param name="type">Unknown for all of them.</param>
    public List<IInventoryItem> GetEquipmentsSubset(EquipmentType type) => [.. type == EquipmentType.Unknown ? Loose : m_Equipment[type].Values];

    public List<IInventoryItem> GetAllItems() => Sorted([.. Loose, .. m_Materials.Values]);
    public List<IInventoryItem> GetMaterials() => GetMaterialsSubset(null, null);
    public List<IInventoryItem> GetSouls() => GetMaterialsSubset([MaterialType.Soul], null);

    /// <summary>The stacks of the included types, or all stacks except those of the excluded types.</summary>
    public List<IInventoryItem> GetMaterialsSubset(IReadOnlyCollection<MaterialType>? include, IReadOnlyCollection<MaterialType>? exclude)
    {
        if (include is not null && exclude is not null) Log.Warning("GetMaterialsSubset Warning: include != null && exclude != null ");
        // If include is given, its answer is final and exclude is ignored, so an empty include
        // yields no stacks. If both are null, all stacks are returned.
        return Sorted([.. m_Materials.Values.Where(stack =>
            include?.Contains(stack.m_Data.MaterialType) ?? !(exclude?.Contains(stack.m_Data.MaterialType) ?? false))]);
    }

    static List<IInventoryItem> Sorted(List<IInventoryItem> items)
    {
        // Sorts the given list in place, so callers pass one that they have just made. List.Sort
        // isn't stable; without the comparison of ids at the end, equal entries could change
        // places between calls.
        items.Sort(CompareItems);
        return items;
    }

    /// <summary>Equipment before materials, the best first. At last the ids decide, so that the order is always the same.</summary>
    public static int CompareItems(IInventoryItem x, IInventoryItem y) => (x, y) switch
    {
        (EquipmentPlayerItem a, EquipmentPlayerItem b) => Compare(a, b),
        (MaterialPlayerItem a, MaterialPlayerItem b) => Compare(a, b),
        _ => x.GetItemType().CompareTo(y.GetItemType()),
    };

    /// <summary>
    /// The first difference decides, and b is compared with a to put higher values first. Level 3
    /// with NormLevel 10 makes 13 and beats level 1 with NormLevel 11, which makes 12. After
    /// quality and type, worn items precede loose ones. Both items need their m_Data.
    /// </summary>
    static int Compare(EquipmentPlayerItem a, EquipmentPlayerItem b) =>
        (b.Level + b.m_Data!.NormLevel).CompareTo(a.Level + a.m_Data!.NormLevel) is not 0 and var level ? level
        : b.m_Data.Quality.CompareTo(a.m_Data.Quality) is not 0 and var quality ? quality
        : b.m_Data.GetTypeSortOrder().CompareTo(a.m_Data.GetTypeSortOrder()) is not 0 and var type ? type
        : b.IsEquipped().CompareTo(a.IsEquipped()) is not 0 and var worn ? worn
        : string.CompareOrdinal(a.m_Id, b.m_Id);

    /// <summary>
    /// Unlike for equipment, the type decides first and the level only after the quality. The
    /// amount plays no part, so a stack keeps its place while it grows or shrinks.
    /// </summary>
    static int Compare(MaterialPlayerItem a, MaterialPlayerItem b) =>
        b.m_Data.GetTypeSortOrder().CompareTo(a.m_Data.GetTypeSortOrder()) is not 0 and var type ? type
        : b.m_Data.Quality.CompareTo(a.m_Data.Quality) is not 0 and var quality ? quality
        : b.m_Data.Level.CompareTo(a.m_Data.Level) is not 0 and var level ? level
        : string.CompareOrdinal(a.m_Data.Id, b.m_Data.Id);
}
