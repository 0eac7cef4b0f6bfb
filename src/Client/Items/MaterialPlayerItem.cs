/*
 * Counts the pieces of one material and reports each change. Gains and losses both pass through
 * Add, so OnAmountChanged covers both.
 */
namespace Tyrmoria.Client;

/// <summary>A stack of one material.</summary>
public sealed class MaterialPlayerItem(MaterialData data, int amount) : IInventoryItem, IAbilityUpgradeResource
{
    public static event Action<MaterialPlayerItem>? OnAmountChanged;

    public readonly MaterialData m_Data = data;

    public int Amount { get; private set; } = amount;

    public void Add(int amount)
    {
        Amount = FormulaHelper.Sum(Amount, amount);
        // The inventory drops a used-up stack only after this event, so a listener can meet an
        // amount of 0 in a stack that is still listed.
        OnAmountChanged.RaiseSafely(this);
    }

    public void Remove(int amount) => Add(-amount);

    public InventoryItemType GetItemType() => InventoryItemType.Material;
    public AbilityUpgradeResourceType GetAbilityUpgradeResourceType() => AbilityUpgradeResourceType.Scroll;

    /// <summary>All souls share one name, with a placeholder for their hero.</summary>
    public string GetName() => m_Data.GetFullName();

    /// <summary>
    /// This is the value of one piece; callers multiply it by the number of pieces they use.
    /// </summary>
    public int GetEnhanceExpValue() => GameData.Instance.Global.GetEnhanceMaterialExpBonus(m_Data.Id);
}
