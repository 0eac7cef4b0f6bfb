namespace Tyrmoria.Game;

/// <summary>Benna's shop: things for crystals, a few gifts each day, and a field for codes.</summary>
[ScreenName(GameNavigator.Shop)]
public sealed partial class ShopDialog : BaseDialog
{
    [FromLayout] DialogTextTab[] m_Tabs = null!;
    [FromLayout] BankView[] m_Views = null!;
    [FromLayout] RedPoint m_FreeDealNotification = null!;
    [FromLayout] RedPoint m_BankViewNotification = null!;
    [FromLayout] Label m_Greeting = null!;

    int m_ActiveTabIndex = -1;

    TabViews Tabs => field ??= new(m_Tabs, m_Views, SelectTab);

    /// <param name="what">the material that the player is short of; without one the shop opens where gold is sold</param>
    protected internal override void Open(object? what)
    {
        MaterialData? material = MaterialsDataStorage.Instance.GetById(what as string);
        if (what == NextDeed.Called && PlayerProfile.Instance.IsFreeDailyDealAvailable()) Show<DealsView>();
        else if (material is null or { MaterialType: MaterialType.Gold }) ShowCashbox();
        else ShowDealWithMaterial(material.Id);
    }

    public void ShowCashbox() => Show<CashboxView>();

    /// <summary>Opens the gifts of the day at the one that contains this material. That is also the way to crystals, which aren't sold.</summary>
    public void ShowDealWithMaterial(string materialId) => Show<DealsView>(deals => deals.CacheMaterialToShow(materialId));

    void Show<TView>(Action<TView>? prepare = null) where TView : BankView
    {
        int index = Array.FindIndex(m_Views, static view => view is TView);
        prepare?.Invoke((TView)m_Views[index]);
        // The shop may be open already, below a dialog in which the player couldn't pay: then the tab has to change at once.
        if (IsShown()) SelectTab(index);
        else m_ActiveTabIndex = index;
        Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        if (m_ActiveTabIndex < 0) m_ActiveTabIndex = Array.FindIndex(m_Views, static view => view is CashboxView);
        SelectTab(m_ActiveTabIndex);
        UpdateNotifications();
    }

    protected override void OnHide()
    {
        base.OnHide();
        Tabs.Select(-1);
        m_ActiveTabIndex = -1;
    }

    internal void SelectTab(int index)
    {
        if (!Tabs.Select(index)) return;
        m_ActiveTabIndex = index;
        m_Greeting.Text = Localization.Get(m_Views[index].Greeting);
        m_Views[index].UpdateView();
        // A chest may have become ready while another page was open.
        UpdateNotifications();
    }

    protected internal override void Renew()
    {
        UpdateNotifications();
        m_Views[m_ActiveTabIndex].Renew();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnDailyDealUpdated))]
    [Listens(typeof(AdsManager), nameof(AdsManager.OnAdWatched))]
    public void UpdateNotifications()
    {
        m_FreeDealNotification.Object.SetActive(PlayerProfile.Instance.IsFreeDailyDealAvailable());
        m_BankViewNotification.Object.SetActive(AdsManager.Instance.IsChestAdAvailable());
    }
}
