namespace Tyrmoria.Client;

/// <summary>One item of a reward, as it is shown.</summary>
public sealed class LootboxContentItemInfo(LootboxContentItemInfo.Type type, int value, string? id, bool isRare = false, object? userData = null)
{
    public enum Type { Gold, Crystals, Equipment, Material, Lootbox }

    public readonly Type m_Type = type;

    /// <summary>The id of the record of the material, the equipment or the chest.</summary>
    public readonly string? m_Id = id;

    public readonly bool m_IsRare = isRare;

    /// <summary>For equipment, the item itself.</summary>
    public readonly object? m_UserData = userData;

    /// <summary>How many there are; 0 for equipment.</summary>
    public int Value { get; set; } = value;
}
