namespace Tyrmoria.Client;

/// <summary>A reward that was read, ready to be booked and shown.</summary>
public sealed class PaymentResult
{
    public int Gold { get; init; }
    public int Crystals { get; init; }
    public List<UnitInfo> m_NewHeroes { get; init; } = [];

    /// <summary>Materials, then equipment, then the cards of the new heroes.</summary>
    public List<LootboxContentItemInfo> m_NewMaterialsAndEquipment { get; init; } = [];
}
