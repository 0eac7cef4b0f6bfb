namespace Tyrmoria.Client;

/// <summary>A piece of equipment that somebody owns. Worn ones are held by their hero, the others by the inventory.</summary>
public sealed partial class EquipmentPlayerItem : IInventoryItem, IWornItem
{
    /// <summary>Its level or its attributes were told anew.</summary>
    public static event Action<EquipmentPlayerItem>? OnItemStateChanged;

    public readonly string? m_Id;

    /// <summary>None when the balance doesn't know it; such an item is never kept.</summary>
    public readonly EquipmentData? m_Data;

    /// <summary>The set that it belongs to, if any.</summary>
    public readonly string? m_EquipmentSet;

    /// <summary>Enhance level.</summary>
    public int Level { get; private set; }

    /// <summary>Gathered towards the next level.</summary>
    public int CurrentExp { get; private set; }

    /// <summary>The hero who wears it.</summary>
    public string? HeroOwner { get; private set; }

    /// <summary>The player has put it on somebody at rest since the game began: no suggestion takes it from him.</summary>
    public bool IsMeantForWearer { get; internal set; }

    /// <summary>Its place among the worn items that together make a set; 0 when nobody wears it.</summary>
    public int EquipmentSetProgress { get; internal set; }

    public EquipmentPlayerItem(JsonObject json)
    {
        m_Id = json.Get<string>("id");
        m_Data = EquipmentDataStorage.Instance.GetById(json.Get<string>("reference_id"));
        m_EquipmentSet = json.Get<string>("of_set");
        HeroOwner = json.Get<string>("unit_id");
        UpdateEquipmentLevelState(json);
    }

    /// <summary>Keeps how an item was before it is changed.</summary>
    public EquipmentPlayerItem(EquipmentPlayerItem item)
    {
        (m_Id, m_Data, m_EquipmentSet) = (item.m_Id, item.m_Data, item.m_EquipmentSet);
        (Level, HeroOwner, EquipmentSetProgress) = (item.Level, item.HeroOwner, item.EquipmentSetProgress);
        Attributes = [.. item.Attributes.Select(static attribute => attribute.Copy())];
    }

    /// <summary>Stands for an item that nobody has.</summary>
    public EquipmentPlayerItem(string? id, EquipmentData data, int level) => (m_Id, m_Data, Level) = (id, data, level);

    EquipmentData Data => m_Data ?? throw new InvalidOperationException($"The item {m_Id} has no record");

    public InventoryItemType GetItemType() => InventoryItemType.Equipment;
    public string GetItemTypeString() => Data.GetItemTypeString();
    public bool CanSell() => Data.CanSell();
    public bool CanReroll() => Data.CanReroll();
    public bool IsOfSet() => !string.IsNullOrEmpty(m_EquipmentSet);

    /// <summary>Nobody would want to destroy it by mistake.</summary>
    public bool IsPrecious() => Data.Quality >= ItemQuality.Epic || Level > 0 || IsOfSet();

    public bool IsEquipped() => !string.IsNullOrEmpty(HeroOwner);
    public void SetEquipped(UnitInfo? unit) => HeroOwner = unit?.m_DbId;

    public void UnEquip()
    {
        HeroOwner = null;
        EquipmentSetProgress = 0;
    }
}
