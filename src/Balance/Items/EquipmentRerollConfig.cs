using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One way to reroll an attribute of an item: its price, and the range of the new value.</summary>
public sealed class EquipmentRerollData(JsonElement json)
{
    public readonly int m_PriceGold = json.GetInt("price_gold");
    public readonly int m_PriceCrystals = json.GetInt("price_crystals");
    public readonly int m_PriceMaterial = json.GetInt("price_material_amount");
    public readonly string? m_RerollMaterialId = json.TextOrNone("price_material_id");

    /// <summary>The kind of the first price that is set, by the name that client and server use.</summary>
    public string PriceKind => m_PriceGold > 0 ? "gold" : m_PriceCrystals > 0 ? "crystals" : "material";

    public (MaterialData? Money, int Amount) Price => m_PriceGold > 0 ? (MaterialsDataStorage.Instance.Gold, m_PriceGold)
        : m_PriceCrystals > 0 ? (MaterialsDataStorage.Instance.Crystals, m_PriceCrystals)
        : (MaterialsDataStorage.Instance.GetById(m_RerollMaterialId), m_PriceMaterial);

    /// <summary>The range of the new value, as shares of the way from the template's lowest value to its highest.</summary>
    public readonly float m_RerollPercentageMin = json.GetFloat("value_percent_min");
    public readonly float m_RerollPercentageMax = json.GetFloat("value_percent_max");
}

public sealed class EquipmentRerollConfig
{
    public static EquipmentRerollConfig Instance => field ??= new EquipmentRerollConfig();

    public EquipmentRerollData[] m_EquipmentRerollDatas { get; private set; } = [];

    public void Init(JsonElement rules) =>
        m_EquipmentRerollDatas = rules.Rules("equipment_attributes_reroll", static element => new EquipmentRerollData(element));
}
