/*
 * Reads the rewards and slabs of the garden from the server's JSON. A slab holds its index and a
 * reward, which BreakSlot fills in once the server has told it.
 */
namespace Tyrmoria.Client;

/// <summary>The reward under a slab.</summary>
public sealed record FieldOfDreamsRewardInfo
{
    public readonly int m_GoldAmount, m_CrystalsAmount, m_MaterialAmount;
    public readonly MaterialData? m_Material;
    public readonly EquipmentData? m_Equipment;

    /// <summary>
    /// Keeps one kind of reward, tried in the order gold, crystals, material, equipment. With 50
    /// gold and 5 crystals in the JSON, only the gold is kept and the crystals stay 0. A material
    /// entry, even with amount 0, rules out equipment.
    /// </summary>
    public FieldOfDreamsRewardInfo(JsonObject json)
    {
        m_GoldAmount = Math.Max(0, json.GetInt("gold"));
        if (m_GoldAmount > 0) return;
        m_CrystalsAmount = Math.Max(0, json.GetInt("crystals"));
        if (m_CrystalsAmount > 0) return;
        if (json.Get<JsonObject>("material") is not { } material) m_Equipment = EquipmentDataStorage.Instance.GetById(json.Get<string>("equipment_id"));
        else if (material.GetInt("amount") is > 0 and var amount)
            (m_Material, m_MaterialAmount) = (MaterialsDataStorage.Instance.GetById(material.Get<string>("id")), amount);
    }
}

/// <summary>A slab of the field. The reward under a closed one is unknown.</summary>
public sealed class FieldOfDreamsSlotInfo(int index, FieldOfDreamsRewardInfo? reward)
{
    public readonly int m_SlotIndex = index;
    public FieldOfDreamsRewardInfo? RewardInfo { get; private set; } = reward;

    public FieldOfDreamsSlotInfo(JsonObject json) : this(json.GetInt("i"), new(json.Needed("reward"))) { }

    public void UpdateRewardInfo(FieldOfDreamsRewardInfo reward) => RewardInfo = reward;
}
