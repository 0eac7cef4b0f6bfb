/*
 * Reads a hero's ids and levels from JSON and lets it gain levels and give up worn items. The
 * inventory keeps no items: adding one only raises the change event, and lookups answer null, 0 or
 * an empty list. ParsePaymentResponse books gold and crystals on the profile while it parses,
 * whereas AddPaymentResultToProfile changes nothing.
 */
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
    /// <summary>
    /// Depends on the level alone: level 7 gives 70, whatever the rank or the worn items.
    /// </summary>
    public float GetPower() => Level * 10;
    public string GetName() => GameDataId!;
    /// <summary>
    /// Empties the slot and returns what was in it, or null if it was empty already.
    /// </summary>
    public EquipmentPlayerItem? UnequipItem(EquipmentType slot) => m_Equipment.Remove(slot, out EquipmentPlayerItem? item) ? item : null;
    /// <summary>
    /// The event comes after the increase, so listeners read the new level.
    /// </summary>
    public void UpLevel() { Level++; OnLevelChanged.RaiseSafely(this); }
}

public sealed class EquipmentPlayerItem : IWornItem { public string m_Id = ""; public float GetAttributeValue(AttributeType type) => 0; }

public sealed class MaterialPlayerItem { public required MaterialData m_Data; public int Amount; }

public sealed class Inventory(JsonObject inventory, Dictionary<string, UnitInfo> heroes)
{
    public static event Action? OnInventoryChanged;
    /// <summary>
    /// Counts the properties of the JSON object, not the entries inside them: 2 properties and 3
    /// heroes give 5.
    /// </summary>
    public int Count => inventory.Count + heroes.Count;
    public void AddToInventory(EquipmentPlayerItem? item, bool isNew) => OnInventoryChanged.RaiseSafely();
    public MaterialPlayerItem? GetMaterial(string id) => null;
    public List<EquipmentPlayerItem> GetEquipmentItems(bool sort, bool includeEquipped) => [];
    public int GetMaterialsAmount(string id) => 0;
    public EquipmentPlayerItem? GetEquipmentItem(string id) => null;
}

public sealed class PaymentResult;
public static class RewardHelper
{
    extension(Helper)
    {
        public static PaymentResult ParsePaymentResponse(JsonObject reward)
        {
            // The booking happens here, so parsing the same reply twice would add the amounts
            // twice. An absent amount counts as 0.
            PlayerProfile.Instance.AddGold(reward.GetInt("gold", 0));
            PlayerProfile.Instance.AddGems(reward.GetInt("crystals", 0));
            return new();
        }
        public static void AddPaymentResultToProfile(PaymentResult result) { }
    }
}
