/*
 * Switches between views of heroes, where a tab and its view share the same index. Each opening
 * starts at tab 0, and a tab press updates the view it leads to. Coming back renews just the
 * selected view, and closing deselects the tabs.
 */
namespace Tyrmoria.Game;

/// <summary>The player's heroes, and on a second tab all heroes of the game.</summary>
[ScreenName("HeroesCollection")]
public sealed partial class HeroesCollectionDialog : BaseDialog
{
    [FromLayout] CollectionView[] m_Views = null!;
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] RedPoint m_NewHeroNotification = null!;
    [FromLayout] RedPoint m_CallNotification = null!;

    /// <summary>
    /// Made on first use, since a field initializer couldn't refer to the layout's arrays or to
    /// OnTabClick.
    /// </summary>
    TabViews Tabs => field ??= new(m_Tabs, m_Views, OnTabClick);

    protected override void InitDialog()
    {
        base.InitDialog();
        m_CloseButton?.Tutorial = "heroes.close";
        // The view is looked up when a lesson asks for a hero; without an army view the answer is
        // null.
        TutorialTargets.Add("heroes.hero", this, unitId => GetArmyView()?.Find(unitId));
    }

    public ArmyCollectionView? GetArmyView() => Array.Find(m_Views, static view => view is ArmyCollectionView) as ArmyCollectionView;

    [Listens(typeof(UINotificationsHeroes), nameof(UINotificationsHeroes.OnHeroesNotificationUpdated))]
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnHeroesCollectionChanged))]
    void UpdateNotification()
    {
        m_NewHeroNotification.Object.SetActive(UINotificationsManager.Instance.HasNewHeroesNotifications());
        m_CallNotification.Object.SetActive(Souls.CanCallSomebodyNew());
    }

    internal void OnTabClick(int tabIndex)
    {
        if (Tabs.Select(tabIndex)) m_Views[tabIndex].UpdateView();
    }

    protected internal override void Renew()
    {
        m_Views[Tabs.Selected].Renew();
        UpdateNotification();
    }

    void OnClickInfo() => UIManager.Instance!.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Army);

    protected override void OnShow()
    {
        base.OnShow();
        OnTabClick(0);
        UpdateNotification();
    }

    protected override void OnHide()
    {
        base.OnHide();
        Tabs.Select(-1);
        // Cleared on closing rather than on opening, so the player can still see who is new.
        UINotificationsManager.Instance.ClearNewHeroesNotifications();
    }
}
