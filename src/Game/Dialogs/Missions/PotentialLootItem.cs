namespace Tyrmoria.Game;

/// <summary>Something that a mission may bring, and how likely that is. A press tells what it is.</summary>
public sealed class PotentialLootItem : Behaviour
{
    const float Likely = 0.5f, Possible = 0.1f, Least = 0.0001f;

    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Label m_DropChanceText = null!;

    /// <summary>All that may lie in a chest: money first, then the most likely things.</summary>
    /// <param name="hasGold">false where its gold is shown together with other gold</param>
    public static void Show(LootboxData? chest, IReadOnlyList<PotentialLootItem> items, bool hasGold = true)
    {
        List<Action<PotentialLootItem>> found = [];
        if (hasGold && GoldOf(chest) is > 0 and var gold) found.Add(item => item.InitItem(gold, isGold: true));
        if (chest is not null && Average(chest.CrystalsMin, chest.CrystalsMax) is > 0 and var crystals)
            found.Add(item => item.InitItem(crystals, isGold: false));
        foreach (LootboxItemData drop in chest?.m_LootList.OrderByDescending(static drop => drop.m_Chance) ?? Enumerable.Empty<LootboxItemData>())
            found.Add(item => item.InitItem(drop));
        items.Show(found, static (item, show) => show(item));
    }

    public static int GoldOf(LootboxData? chest) => chest is null ? 0 : Average(chest.GoldMin, chest.GoldMax);

    /// <summary>Rounded up, so that a possible amount is never shown as 0.</summary>
    static int Average(int least, int most) => (least + most + 1) / 2;

    public void InitItem(int averageCurrency, bool isGold)
    {
        m_ItemCell.SetupCurrencyContent(isGold, averageCurrency);
        m_ItemCell.SetApproximatelyAmount();
        ShowChance(1);
    }

    public void InitItem(LootboxItemData itemData)
    {
        ShowChance(itemData.m_Chance);
        m_ItemCell.SetupDrop(itemData);
    }

    void ShowChance(float chance) => ShowChance(m_DropChanceText, chance);

    internal static void ShowChance(Label label, float chance)
    {
        label.Text = chance < Least ? $"<{Least.ToString("0.##%", Localization.Habits)}" : chance.ToString("0.##%", Localization.Habits);
        label.Tone = chance >= Likely ? "green" : chance >= Possible ? "amber" : "red";
    }
}
