using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Enhancing equipment at the smithy.</summary>
public sealed partial class GlobalData
{
    static readonly (string Key, ItemQuality Quality)[] s_EnhanceQualities =
    [
        ("common", ItemQuality.Common), ("uncommon", ItemQuality.Uncommon), ("rare", ItemQuality.Rare),
        ("epic", ItemQuality.Epic), ("legendary", ItemQuality.Legendary)
    ];

    /// <summary>The share of its experience that an item gives when it is fed to another.</summary>
    public float FeedEquipmentXpMultiplier { get; private set; }

    public int MaxEnhanceLevel { get; private set; }
    public int EnhancePricePerExpPoint { get; private set; }

    /// <summary>The five dusts, Common first, and what one piece of each is worth.</summary>
    public string?[] m_EnhanceDustIds { get; } = new string?[5];
    public int[] m_EnhanceDustExp { get; } = new int[5];

    public Dictionary<ItemQuality, int> m_BaseEnhanceXpAmount { get; } = [];

    public int GetEnhanceMaterialExpBonus(string? materialId)
    {
        int dust = materialId is null ? -1 : Array.IndexOf(m_EnhanceDustIds, materialId);
        return dust < 0 ? 0 : m_EnhanceDustExp[dust];
    }

    public int GetBaseEnhanceExpAmount(ItemQuality itemQuality) => m_BaseEnhanceXpAmount.GetValueOrDefault(itemQuality);

    void ReadEnhancement(JsonElement json)
    {
        FeedEquipmentXpMultiplier = json.GetFloat("equip_fuse_xp_mult");
        MaxEnhanceLevel = json.GetInt("enhance_max_level");
        EnhancePricePerExpPoint = json.GetInt("fuse_gold_xp_price");
        for (int i = 0; i < s_EnhanceQualities.Length; i++)
        {
            (string key, ItemQuality quality) = s_EnhanceQualities[i];
            m_EnhanceDustIds[i] = json.TextOrNone(key + "_dust_id");
            m_EnhanceDustExp[i] = json.GetInt(key + "_dust_xp");
            m_BaseEnhanceXpAmount[quality] = json.GetInt(key + "_equip_enhance_level_xp");
        }
        // These qualities need a value as well: with 0, a pinch of dust would raise an item to the highest level.
        m_BaseEnhanceXpAmount[ItemQuality.VeryUncommon] = m_BaseEnhanceXpAmount[ItemQuality.Uncommon];
        m_BaseEnhanceXpAmount[ItemQuality.BossT1] = m_BaseEnhanceXpAmount[ItemQuality.Epic];
        m_BaseEnhanceXpAmount[ItemQuality.BossT2] = m_BaseEnhanceXpAmount[ItemQuality.Legendary];
    }
}
