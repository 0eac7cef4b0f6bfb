namespace Tyrmoria.Game;

/// <summary>
/// The player's friends: those who play already, and those whom he invites. Only where somebody knows them: a friends' server, or a service of the build.
/// Whoever has none yet is led by the same button to where he makes an invitation.
/// </summary>
public sealed partial class SocialDialog : BaseDialog
{
    public enum TabName { Referral, Facebook }

    const string Screen = "Social";

    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] SocialDialogView[] m_Views = null!;
    [FromLayout] RedPoint m_ReferralNotification = null!;

    /// <summary>For the next time that it opens.</summary>
    public TabName OnShowTab { get; set; }

    TabViews Tabs => field ??= new(m_Tabs, m_Views, OnClickTab);

    static bool HasReferrals => ReferralHelper.Service is not null;
    static bool HasFriends => FacebookManager.Instance.Network is not null;

    /// <summary>Gives the castle its button where there is something behind it, and welcomes who comes from a partner.</summary>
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

    /// <summary>What lay above it was closed, or a day has ended: nothing scrolls away.</summary>
    public virtual void Renew() => UpdateView();

    /// <inheritdoc cref="BaseDialog.AskAgain"/>
    public virtual void AskAgain() { }

    private protected SocialDialog Dialog => Object.GetInParents<SocialDialog>()!;
}
