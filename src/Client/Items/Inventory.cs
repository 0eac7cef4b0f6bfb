namespace Tyrmoria.Client;

/// <summary>
/// Everything that the player owns and no hero wears. Created anew with each profile, then kept current by the code that gives and takes things.
/// </summary>
public sealed partial class Inventory
{
    /// <summary>Raised once for each change; lists should be rebuilt only once a frame.</summary>
    public static event Action? OnInventoryChanged;

    /// <summary>Raised for an item that the player didn't have before.</summary>
    public static event Action<EquipmentPlayerItem>? OnItemFound;

    /// <summary>By slot, in the order in which lists show the slots, then by the item's id.</summary>
    readonly OrderedDictionary<EquipmentType, Dictionary<string, EquipmentPlayerItem>> m_Equipment = new()
    {
        [EquipmentType.Amulet] = [], [EquipmentType.Body] = [], [EquipmentType.Hands] = [],
        [EquipmentType.Head] = [], [EquipmentType.Legs] = [], [EquipmentType.Weapon] = [],
    };

    /// <summary>By the material's id. A stack that is used up is removed.</summary>
    readonly Dictionary<string, MaterialPlayerItem> m_Materials = [];

    /// <param name="heroes">get the items that they wear; items that nobody wears, or that find no free slot on their hero, stay here</param>
    public Inventory(JsonObject inventory, IReadOnlyDictionary<string, UnitInfo> heroes)
    {
        inventory.ReadEach("equipment", json =>
        {
            EquipmentPlayerItem? item = new(json);
            if (item.m_Data is null)
            {
                Log.Error($"EquipmentPlayerItem.m_Data == null: {json["reference_id"]}");
                return;
            }
            if (item.IsEquipped() && heroes.TryGetValue(item.HeroOwner!, out UnitInfo? hero)) item = hero.EquipItem(item);
            item?.UnEquip();
            if (item is not null && !Bucket(item).TryAdd(item.m_Id!, item)) Log.Warning($"The item {item.m_Id} came twice");
        });
        inventory.ReadEach("materials", json =>
        {
            string? id = json.Get<string>("id");
            if (MaterialsDataStorage.Instance.GetById(id) is not { } data) Log.Error($"MaterialPlayerItem.m_Data == null: {id}");
            else if (data.MaterialType != MaterialType.GuildKey && !m_Materials.TryAdd(data.Id, new(data, json.GetInt("amount"))))
                Log.Warning($"The material {id} came twice");
        });
        if (inventory.Get<JsonObject>("reroll") is { } reroll) ReadUndecided(reroll, heroes.Values);
    }

    public void AddToInventory(EquipmentPlayerItem? item, bool isNew)
    {
        if (item is null) return;
        Bucket(item).Add(item.m_Id!, item);
        if (isNew)
        {
            UINotificationsManager.Instance.AddNewEquipmentNotification(item.m_Id!);
            OnItemFound.RaiseSafely(item);
        }
        OnInventoryChanged.RaiseSafely();
    }

    public void RemoveFromInventory(EquipmentPlayerItem item)
    {
        if (!Bucket(item).Remove(item.m_Id!)) return;
        UINotificationsManager.Instance.RemoveNewEquipmentNotification(item.m_Id!);
        OnInventoryChanged.RaiseSafely();
    }

    Dictionary<string, EquipmentPlayerItem> Bucket(EquipmentPlayerItem item) => m_Equipment[item.m_Data!.Type];
}
