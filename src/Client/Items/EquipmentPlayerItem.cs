namespace Tyrmoria.Client;

/// <summary>A piece of equipment that somebody owns. Worn ones are held by their hero, the others by the inventory.</summary>
public sealed partial class EquipmentPlayerItem : IInventoryItem, IWornItem
{
    /// <summary>Raised when the server has told the item's level or attributes.</summary>
    public static event Action<EquipmentPlayerItem>? OnItemStateChanged;

    public readonly string? m_Id;

    /// <summary>Null when the balance doesn't know the item; such an item is never kept.</summary>
    public readonly EquipmentData? m_Data;

    /// <summary>The set that the item belongs to, or null.</summary>
    public readonly string? m_EquipmentSet;

    /// <summary>Enhance level.</summary>
    public int Level { get; private set; }

    /// <summary>Experience gathered towards the next level.</summary>
    public int CurrentExp { get; private set; }

    /// <summary>The id of the hero who wears the item.</summary>
    public string? HeroOwner { get; private set; }

    /// <summary>Since the game was started, the player has put the item on a hero who doesn't fight: no suggestion takes it from that hero.</summary>
    public bool IsMeantForWearer { get; internal set; }

    /// <summary>The item's number among the worn items that together make a set; 0 when no hero wears it.</summary>
    public int EquipmentSetProgress { get; internal set; }

    public EquipmentPlayerItem(JsonObject json)
    {
        m_Id = json.Get<string>("id");
        m_Data = EquipmentDataStorage.Instance.GetById(json.Get<string>("reference_id"));
        m_EquipmentSet = json.Get<string>("of_set");
        HeroOwner = json.Get<string>("unit_id");
        UpdateEquipmentLevelState(json);
    }

    /// <summary>Copies an item, to keep how it was before a change.</summary>
    public EquipmentPlayerItem(EquipmentPlayerItem item)
    {
        (m_Id, m_Data, m_EquipmentSet) = (item.m_Id, item.m_Data, item.m_EquipmentSet);
        (Level, HeroOwner, EquipmentSetProgress) = (item.Level, item.HeroOwner, item.EquipmentSetProgress);
        Attributes = [.. item.Attributes.Select(static attribute => attribute.Copy())];
    }

    /// <summary>An item that nobody owns, for example in a preview.</summary>
    public EquipmentPlayerItem(string? id, EquipmentData data, int level) => (m_Id, m_Data, Level) = (id, data, level);

    EquipmentData Data => m_Data ?? throw new InvalidOperationException($"The item {m_Id} has no record");

    public InventoryItemType GetItemType() => InventoryItemType.Equipment;
    public string GetItemTypeString() => Data.GetItemTypeString();
    public bool CanSell() => Data.CanSell();
    public bool CanReroll() => Data.CanReroll();
    public bool IsOfSet() => !string.IsNullOrEmpty(m_EquipmentSet);

    /// <summary>The player should not destroy this item by mistake.</summary>
    public bool IsPrecious() => Data.Quality >= ItemQuality.Epic || Level > 0 || IsOfSet();

    public bool IsEquipped() => !string.IsNullOrEmpty(HeroOwner);
    public void SetEquipped(UnitInfo? unit) => HeroOwner = unit?.m_DbId;

    public void UnEquip()
    {
        HeroOwner = null;
        EquipmentSetProgress = 0;
    }
}
