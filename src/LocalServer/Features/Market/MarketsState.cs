using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The goods of both markets. They change only when the client asks for them, so that each slot contains what the player sees there.</summary>
[StoredAs("markets")]
public sealed class MarketsState : PlayerPart
{
    public MarketTable Goods { get; init; } = new();
    public MarketTable Souls { get; init; } = new();

    /// <summary>When the last gift was laid out.</summary>
    public DateTime GiftLaidOut { get; set; }
}

public sealed class MarketTable
{
    public List<MarketLot> Lots { get; set; } = [];
    public DateTime Since { get; set; }
    public Uses Renewals { get; init; } = new();

    /// <summary>The step of the next renewal's price, as the client was told.</summary>
    public int Step { get; set; }
}

public sealed class MarketLot
{
    public int Slot { get; set; }

    /// <summary>The client sends it when it buys, because the slot may contain other goods by now. Null for goods from an older version of the game.</summary>
    public string? Id { get; set; }
    public string? Lootbox { get; init; }
    public string? Equipment { get; init; }
    public string? Material { get; init; }
    public int Amount { get; init; }

    /// <summary>The material that it costs; without one it costs nothing.</summary>
    public string? PriceMaterial { get; init; }
    public int Price { get; init; }
    public bool IsSale { get; init; }

    /// <summary>The gift of the day. It counts for no quest that asks for a purchase.</summary>
    public bool IsGift { get; init; }
    public bool IsSold { get; set; }

    MaterialData? Money => MaterialsDataStorage.Instance.GetById(PriceMaterial);

    public void Pay(PurseState purse)
    {
        if (Money is { } money) purse.Spend(money, Price);
    }

    public JsonObject Tell()
    {
        MaterialType? money = Money?.MaterialType;
        bool isMaterial = money is not (null or MaterialType.Gold or MaterialType.Crystals);
        return new JsonObject
        {
            ["slot"] = Slot, ["id"] = Id, ["lootbox_id"] = Lootbox, ["equipment_id"] = Equipment,
            ["material_id"] = Material, ["material_amount"] = Amount, ["loot_amount"] = 0,
            ["gold"] = money == MaterialType.Gold ? Price : 0, ["crystals"] = money == MaterialType.Crystals ? Price : 0,
            ["price_material_id"] = isMaterial ? PriceMaterial : null, ["price_material_amount"] = isMaterial ? Price : 0,
            ["available"] = !IsSold, ["sale"] = IsSale, ["ads"] = IsGift,
        };
    }
}

partial class PlayerState { public MarketsState Markets => Part<MarketsState>(); }
