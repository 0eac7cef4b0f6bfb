namespace Tyrmoria.Game;

/// <summary>Shows what a chest, a soul stone or a loot may contain, and the chances.</summary>
[ScreenName("LootboxContent")]
public sealed partial class LootboxContentDialog : BaseDialog
{
    const int Columns = 4, ColumnsAlone = 7;

    /// <summary>Heights of the sheet: for two rows of things, for two rows without chances below them, and the greatest one that fits into a window.</summary>
    const float Low = 440, LowAlone = 380, Tall = 600;
    const float ButtonRoom = 84, HintRoom = 40;

    /// <summary>More height for a soul stone with two rows: below each chance it also says how rare the hero is, and whether he is new to the player.</summary>
    const float FacesRoom = 112;

    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_UnderTitle = null!;
    [FromLayout] RecyclingList m_Scroll = null!;
    [FromLayout] Widget m_Stage = null!;
    [FromLayout] LootboxAnimator m_Lootbox = null!;
    [FromLayout] SoulStoneAnimation m_SoulStone = null!;
    [FromLayout] Label m_BuyHint = null!;
    [FromLayout] PriceButton m_ButtonBuy = null!;

    Action? m_Buy;
    float m_Height;

    /// <param name="what">a chest, also one of the castle, a soul stone or a loot</param>
    protected internal override void Open(object? what)
    {
        if (what is LootboxData lootbox) ShowLootboxContent(lootbox);
        else if (what is LootboxInfo chest) ShowCastleChest(chest);
        else if (what is SoulStoneData stone) ShowSoulstoneContent(stone);
        else if (what is LootData loot) ShowLootItems(loot);
        else Log.Error($"Nobody knows what is in {what}");
    }

    /// <summary>Adds a button that buys the thing. To be called after the contents are shown; the button stays until the dialog is closed.</summary>
    /// <param name="buy">pays, asks the server and closes the dialog</param>
    public void Offer(Action buy, params ReadOnlySpan<Cost> costs)
    {
        m_Buy = buy;
        m_ButtonBuy.Object.SetActive(true);
        m_ButtonBuy.ShowPurchase(costs);
        MakeRoom();
    }

    /// <summary>Makes the sheet higher for a button below the things, and perhaps a line above the button.</summary>
    void MakeRoom(float more = 0) => ((SheetFrame)Home).SheetHeight = MathF.Min(m_Height + ButtonRoom + more, Tall);

    void OnClickBuy()
    {
        if (m_ButtonBuy.IsSeen) m_Buy?.Invoke();
    }

    protected override void OnHide()
    {
        base.OnHide();
        Forget();
    }

    void Forget()
    {
        m_Buy = null;
        m_ButtonBuy.Object.SetActive(false);
        m_BuyHint.SetActive(false);
        ForgetWaiting();
        ForgetCastleChest();
    }

    /// <param name="lootbox">shown beside its contents, as the stone is; both are null for a loot, which has no picture</param>
    void Show(string title, string underTitle, List<Action<LootBoxInfoItem>> entries, LootboxData? lootbox = null, MaterialData? stone = null)
    {
        Show();
        // The dialog may still be open below the shop, where the player was buying crystals. What it offered before has to be removed.
        Forget();
        (m_Title.Text, m_UnderTitle.Text) = (title, underTitle);
        m_Stage.SetActive(lootbox is not null || stone is not null);
        m_Lootbox.Object.SetActive(lootbox is not null);
        m_SoulStone.Object.SetActive(stone is not null);
        if (lootbox is not null) m_Lootbox.Show(lootbox);
        if (stone is not null) m_SoulStone.Show(stone);
        int columns = m_Stage.ActiveSelf ? Columns : ColumnsAlone;
        m_Height = entries.Count > 2 * columns ? Tall : m_Stage.ActiveSelf ? Low : LowAlone;
        if (stone is not null && entries.Count > columns) m_Height = MathF.Min(m_Height + FacesRoom, Tall);
        ((SheetFrame)Home).SheetHeight = m_Height;
        m_Scroll.ShowGrid<LootBoxInfoItem, Action<LootBoxInfoItem>>(entries, static (item, fill) => fill(item), columns);
    }
}
