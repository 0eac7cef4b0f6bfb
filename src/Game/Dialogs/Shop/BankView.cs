namespace Tyrmoria.Game;

/// <summary>What one tab of the shop shows.</summary>
public abstract class BankView : Behaviour
{
    /// <summary>The key of the text that Benna, the shopkeeper, says on this tab.</summary>
    public abstract string Greeting { get; }

    public abstract void UpdateView();

    /// <summary>Called when a dialog above the shop was closed, or after some time has passed.</summary>
    public virtual void Renew() { }

    protected ShopDialog Dialog => Object.GetInParents<ShopDialog>()!;
}

/// <summary>Things that cost crystals. Up to four are large and stand in one line, more of them in two.</summary>
public abstract partial class ShelfView : BankView
{
    const int MostInLine = 4, Lines = 2;

    /// <summary>The greatest height of a card, in one line and in two: in a tall window, higher cards would be mostly empty.</summary>
    const float HighestCard = 540, HighestOfTwo = 380;

    /// <summary>What name, amount and price take of a card's height, and the largest picture that suits its width.</summary>
    const float Words = 158, LargestPicture = 190;

    [FromLayout] ScrollView m_ScrollArea = null!;
    [FromLayout] Box m_ScrollLayout = null!;
    [FromLayout] LayoutTemplate m_ItemTemplate = null!;
    [FromLayout] EmptyNote m_EmptyText = null!;

    [FromLayout] LayoutTemplate m_AdItem = null!;

    readonly List<ShopScrollItem> m_ScrollItems = [];
    readonly List<CashboxRewardedAdItem> m_AdItems = [];

    protected abstract List<ShopData> Goods { get; }

    /// <summary>Free chests, which are shown after the goods.</summary>
    protected virtual AdRewardInfo[] Chests => [];

    /// <summary>Also called when the window is resized, because the height of the cards depends on it.</summary>
    [Listens(typeof(Screen), nameof(Screen.Resized))]
    public override void UpdateView()
    {
        List<ShopData> goods = Goods;
        AdRewardInfo[] chests = Chests;
        int count = goods.Count + chests.Length;
        m_EmptyText.SetActive(count == 0);
        while (m_ScrollItems.Count < goods.Count) m_ScrollItems.Add(m_ItemTemplate.Create<ShopScrollItem>(m_ScrollLayout));
        while (m_AdItems.Count < chests.Length) m_AdItems.Add(m_AdItem.Create<CashboxRewardedAdItem>(m_ScrollLayout));
        bool isOneLine = count <= MostInLine;
        m_ScrollLayout.Columns = isOneLine ? count : (count + Lines - 1) / Lines;
        m_ScrollArea.LayoutNow();
        float height = m_ScrollArea.Size.Y - m_ScrollArea.Pad.Down;
        m_ScrollLayout.CellHeight = isOneLine ? MathF.Min(height, HighestCard) : MathF.Min((height - m_ScrollLayout.Gap) / Lines, HighestOfTwo);
        float picture = MathF.Min(m_ScrollLayout.CellHeight - Words, LargestPicture);
        m_ScrollItems.Show(goods, (item, thing) => item.InitItem(thing, picture));
        for (int i = 0; i < chests.Length; i++) m_AdItems[i].InitItem(chests[i], picture);
    }
}

public sealed class CashboxView : ShelfView
{
    public override string Greeting => "shop_greeting_gold";
    protected override List<ShopData> Goods => ShopDataStorage.Instance.GetCashboxTabShopData();
    protected override AdRewardInfo[] Chests => AdsManager.Instance.AdRewardInfos;
}

public sealed class ChestsView : ShelfView
{
    public override string Greeting => "shop_greeting_chests";
    protected override List<ShopData> Goods => ShopDataStorage.Instance.GetChestsTabShopData(PlayerProfile.Instance);
}

public sealed class DiamondsView : ShelfView
{
    public override string Greeting => "shop_greeting_supplies";
    protected override List<ShopData> Goods => ShopDataStorage.Instance.GetDiamondsTabShopData(PlayerProfile.Instance);
}
