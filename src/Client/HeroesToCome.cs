namespace Tyrmoria.Client;

// Heroes and items are written at the same time on another branch. This file goes away when they arrive.
public sealed class UnitInfo(JsonObject json)
{
    public static event Action<UnitInfo>? OnLevelChanged;
    public string? m_DbId = json.Get<string>("id"), GameDataId = json.Get<string>("reference_id");
    public int Level = json.GetInt("level", 1), Rank = json.GetInt("rank", 0), AttackLevel = json.GetInt("base_attack_level", 1);
    public Dictionary<EquipmentType, EquipmentPlayerItem> m_Equipment = [];
    public List<EquipmentSetData> m_EquippedSets = [];
    public UnitData? GetData() => UnitsDataStorage.Instance.GetById(GameDataId);
    public List<AbilityInfo> GetAbilities() => [];
    public float GetPower() => 0;
    public EquipmentPlayerItem? UnequipItem(EquipmentType slot) => m_Equipment.Remove(slot, out EquipmentPlayerItem? item) ? item : null;
    public void UpLevel() { Level++; OnLevelChanged.RaiseSafely(this); }
}

public sealed class EquipmentPlayerItem : IWornItem { public float GetAttributeValue(AttributeType type) => 0; }

public sealed class MaterialPlayerItem { public required MaterialData m_Data; public int Amount; }

public sealed class Inventory(JsonObject inventory, Dictionary<string, UnitInfo> heroes)
{
    public static event Action? OnInventoryChanged;
    public int Count => inventory.Count + heroes.Count;
    public void AddToInventory(EquipmentPlayerItem? item, bool isNew) => OnInventoryChanged.RaiseSafely();
    public MaterialPlayerItem? GetMaterial(string id) => null;
    public int GetMaterialsAmount(string id) => 0;
    public EquipmentPlayerItem? GetEquipmentItem(string id) => null;
}
