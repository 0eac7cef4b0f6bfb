namespace Tyrmoria.Game;

/// <summary>
/// The player's friends: those who play already, and those who are invited. This needs a service that knows them: a friends'
/// server, or one of the build. Without such a service, the same button opens the dialog in which the player makes an invitation.
/// </summary>
public sealed partial class SocialDialog : BaseDialog
{
    public enum TabName { Referral, Facebook }

    const string Screen = "Social";

    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] SocialDialogView[] m_Views = null!;
    [FromLayout] RedPoint m_ReferralNotification = null!;

    /// <summary>The tab that is selected when the dialog opens the next time.</summary>
    public TabName OnShowTab { get; set; }

    TabViews Tabs => field ??= new(m_Tabs, m_Views, OnClickTab);

    static bool HasReferrals => ReferralHelper.Service is not null;
    static bool HasFriends => FacebookManager.Instance.Network is not null;

    /// <summary>Registers the screen, whose button appears in the castle while there is something behind it, and the mark on that button.</summary>
    public static void Register()
    {
        GameNavigator.Register(Screen,
            static _ => UIManager.Instance?.ShowDialog(HasReferrals || HasFriends ? typeof(SocialDialog) : typeof(FriendsServerDialog)),
            static () => HasReferrals || HasFriends || FriendsServerDialog.IsUseful);
        ScreenMarks.Badges.Register(Screen, static () => UINotificationsManager.Instance.NeedShowReferralRewardNotification(),
            static update => UINotificationsManager.OnReferralNotificationUpdated += update);
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_Tabs[(int)TabName.Referral].Object.SetActive(HasReferrals);
        m_Tabs[(int)TabName.Facebook].Object.SetActive(HasFriends);
        OnClickTab((int)OnShowTab);
    }

    protected override void OnHide()
    {
        base.OnHide();
        OnShowTab = TabName.Referral;
        FacebookManager.Instance.Pictures.CancelDownloadingPictures();
    }

    protected internal override void Renew() => m_Views[Tabs.Selected].Renew();

    protected internal override void AskAgain() => m_Views[Tabs.Selected].AskAgain();

    void OnClickTab(int tabIndex)
    {
        TabName tab = !HasReferrals ? TabName.Facebook : !HasFriends ? TabName.Referral : (TabName)tabIndex;
        Tabs.Select((int)tab);
        m_Views[(int)tab].UpdateView();
        UpdateReferralNotification();
        if (tab == TabName.Referral) TryShowReferralsPromo();
    }

    [Listens(typeof(UINotificationsManager), nameof(UINotificationsManager.OnReferralNotificationUpdated))]
    void UpdateReferralNotification() => m_ReferralNotification.Object.SetActive(UINotificationsManager.Instance.NeedShowReferralRewardNotification());

    static void TryShowReferralsPromo()
    {
        if (UINotificationsManager.TakeReferralsPromo()) UIManager.Instance?.GetDialog<ReferralPromoDialog>()?.Show(ReferralPromoDialog.ViewMode.Default);
    }

    /// <summary>The player sends a link to somebody, from here or from the promotion.</summary>
    internal static void ShareLink(DialogWait wait)
    {
        if (ReferralHelper.Service is not { } service) return;
        wait.Hold();
        service.ShareLink(isShared =>
        {
            if (isShared) wait.End();
            else wait.End("referral_link_share_error");
        });
    }
}

/// <summary>What a tab of the friends' page shows.</summary>
public abstract class SocialDialogView : Behaviour
{
    /// <summary>Called when the view's tab was chosen.</summary>
    public abstract void UpdateView();

    /// <summary>Called when a dialog above was closed, or a new day has begun. The scroll position is kept.</summary>
    public virtual void Renew() => UpdateView();

    /// <inheritdoc cref="BaseDialog.AskAgain"/>
    public virtual void AskAgain() { }

    private protected SocialDialog Dialog => Object.GetInParents<SocialDialog>()!;
}
