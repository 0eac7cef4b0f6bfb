namespace Tyrmoria.Game;

/// <summary>The rewards in the envelope beside the letter.</summary>
public sealed class MailOpenRewardPanel : Behaviour
{
    const float CellSeconds = 0.25f, BetweenCells = 0.08f;

    [FromLayout] Icon m_LootboxIcon = null!;
    [FromLayout] ScrollView m_ScrollArea = null!;
    [FromLayout] Box m_ScrollItems = null!;
    [FromLayout] LayoutTemplate m_ScrollItemTemplate = null!;

    readonly List<PlayerItemCell> m_Cells = [];
    LootboxData? m_Lootbox;

    /// <summary>A letter with a text shows a wrapped gift instead of the single rewards.</summary>
    public void SetInfo(MailInfo letter)
    {
        IReadOnlyList<LootboxContentItemInfo> items = letter.Body.Length == 0 ? letter.GetRewardItems() : [];
        m_Lootbox = LootboxesDataStorage.Instance.GetById(letter.m_RewardLootboxId);
        m_LootboxIcon.SetActive(items.Count == 0 || !string.IsNullOrEmpty(letter.m_RewardLootboxId));
        m_LootboxIcon.Drawing = ResourcesHelper.GetSprite(m_Lootbox?.GetIconPath()) ?? (letter.m_RewardLootboxId is null ? "i_gift" : "i_chest");
        m_ScrollArea.SetActive(items.Count > 0);
        while (m_Cells.Count < items.Count) m_Cells.Add(m_ScrollItemTemplate.Create<PlayerItemCell>(m_ScrollItems));
        m_Cells.Show(items, static (cell, item) => cell.SetupLootboxContentItem(item));
        DropOut();
    }

    /// <summary>The rewards pop up one after the other.</summary>
    void DropOut()
    {
        Sequence things = new();
        int at = 0;
        foreach (Widget thing in m_Cells.Select(static cell => (Widget)cell.Object).Prepend(m_LootboxIcon).Where(static thing => thing.ActiveSelf))
        {
            thing.Scale = default;
            things.Insert(at++ * BetweenCells, thing.ScaleTo(1, CellSeconds).WithEase(Ease.OutBack));
        }
        things.InRealTime().OwnedBy(Object);
    }

    void OnClickLootbox()
    {
        if (m_Lootbox is not null) Navigator.Current.Open("LootboxContent", m_Lootbox);
    }
}
