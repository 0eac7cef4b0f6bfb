namespace Tyrmoria.Client;

/// <summary>One thing that a market sells.</summary>
public sealed class MarketLotItem(JsonObject json)
{
    public static event Action? OnLotPurchased;

    public readonly int m_SlotNum = json.GetInt("slot");
    /// <summary>Null when the server doesn't name its goods.</summary>
    public readonly string? m_Id = json.Get<string>("id");
    public readonly string? m_LootboxId = json.Get<string>("lootbox_id");
    public readonly string? m_EquipmentId = json.Get<string>("equipment_id");
    public readonly string? m_MaterialId = json.Get<string>("material_id");
    public readonly int m_MaterialAmount = json.GetInt("material_amount");
    public readonly string? m_LootId = json.Get<string>("loot_id");
    public readonly int m_LootAmount = json.GetInt("loot_amount");
    public readonly int m_PriceGold = json.GetInt("gold");
    public readonly int m_PriceGems = json.GetInt("crystals");
    public readonly string? m_PriceMaterial = json.Get<string>("price_material_id");
    public readonly int m_PriceMaterialAmount = json.GetInt("price_material_amount", 0);

    /// <summary>The gift of the day: a press takes it, without a question.</summary>
    public readonly bool m_IsAdPrice = json.GetBool("ads", false);
    public readonly bool m_IsSale = json.GetBool("sale", false);

    public bool IsPurchased { get; private set; } = !json.GetBool("available");

    public void SetPurchased()
    {
        IsPurchased = true;
        OnLotPurchased.RaiseSafely();
    }
}
