namespace Tyrmoria.Game;

/// <summary>One thing that a chest may contain, and its chance.</summary>
public sealed class LootBoxInfoItem : Behaviour
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Icon m_RaceIcon = null!;
    [FromLayout] Label m_ChanceText = null!;
    [FromLayout] Label m_RarityText = null!;
    [FromLayout] Label m_WhoText = null!;

    /// <summary>The equipment, whose details open in a dialog; null for all other things, which have a popup beside their cell.</summary>
    EquipmentData? m_Equipment;

    /// <summary>Gold or crystals, which are always in the chest, with their average amount.</summary>
    public void InitItem(int average, bool isGold)
    {
        Clear(ShareOf(1), isCertain: true);
        m_ItemCell.SetupCurrencyContent(isGold, average);
        m_ItemCell.SetApproximatelyAmount();
    }

    public void InitItem(LootboxItemData drop)
    {
        Clear(ChanceOf(drop.m_Chance), isCertain: drop.m_Chance == 1);
        m_ItemCell.SetupDrop(drop);
    }

    public void InitItem(MaterialData material, int quantity)
    {
        Clear("", isCertain: true);
        m_ItemCell.SetupItemContent(null, material.Id, quantity);
    }

    public void InitItem(EquipmentData equipment)
    {
        Clear("", isCertain: true);
        m_Equipment = equipment;
        m_ItemCell.SetupItemContent(equipment.Id, null, 0);
    }

    public void InitItem(SoulGroup group, float totalWeight)
    {
        Clear(ShareOf(group.Weight / totalWeight), isCertain: true);
        m_RarityText.SetActive(true);
        m_RarityText.Text = Localization.Get(group.Quality.ToString());
        m_RarityText.Tone = ItemTones.Of(group.Quality);
        m_WhoText.SetActive(true);
        m_WhoText.Text = Localization.Get(group.HasStranger ? "soul_stone_new_face" : "soul_stone_known_face");
        if (!group.IsMixed)
        {
            m_ItemCell.SetupItemContent(null, group.Souls[0].m_MaterialId, group.Quantity);
            return;
        }
        m_ItemCell.SetupSoulStoneLoot(group.Coming);
        m_RaceIcon.SetActive(group.Race != UnitRace.Unknown);
        m_RaceIcon.Drawing = ResourcesHelper.GetRaceIcon(group.Race, light: true);
    }

    void Clear(string chance, bool isCertain)
    {
        m_Equipment = null;
        m_RaceIcon.SetActive(false);
        m_RarityText.SetActive(false);
        m_WhoText.SetActive(false);
        m_ChanceText.Text = chance;
        m_ChanceText.SetActive(chance.Length > 0);
        m_ChanceText.Tone = isCertain ? "green" : "amber";
    }

    internal static string ChanceOf(float chance) => chance.ToString("0.#######%", Localization.Habits);

    /// <summary>The chance in percent; the smaller it is, the more decimals are shown.</summary>
    internal static string ShareOf(float share) => share.ToString(share >= 0.1f ? "0%" : share >= 0.01f ? "0.#%" : "0.##%", Localization.Habits);

    void OnClickItem()
    {
        if (m_Equipment is not null) UIManager.Instance!.GetDialog<ReceiveItemDialog>()?.ShowLootboxOpenResult(m_Equipment);
        else m_ItemCell.Tell();
    }
}
