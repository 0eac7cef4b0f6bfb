/*
 * Switches between two states: a hint with an optional button, or the list of friends. Renew picks
 * the hint from the link and the permission, and asks the manager for friends only when both are
 * there. The answer arrives in OnFriendsUpdated, which fills the list or falls back to a hint. The
 * button logs in if the permission is missing, then links the account if needed, and success ends
 * in UpdateView, which judges the state anew.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Links the account to a social network, and lists the player's friends there who play too.</summary>
public sealed partial class FacebookView : SocialDialogView
{
    [FromLayout] RecyclingList m_FriendsScroll = null!;
    [FromLayout] Widget m_Connect = null!;
    [FromLayout] EmptyNote m_ConnectToFacebookHint = null!;
    [FromLayout] Button m_FbConnectButton = null!;
    [FromLayout] Button m_PlayTogether = null!;

    static FacebookManager Network => FacebookManager.Instance;

    public override void UpdateView()
    {
        m_FriendsScroll.ScrollPosition = 0;
        Renew();
    }

    public override void Renew()
    {
        m_PlayTogether.SetActive(FriendsServerDialog.IsUseful);
        // The link is checked before the permission, so a player who has neither is first asked to
        // connect.
        if (!Network.IsConnectedToProfile()) ShowHint("connect_fb_hint", "btn_fb_connect");
        else if (!Network.HasFriendsPermission()) ShowHint("fb_no_permissions_hint", "btn_grant_permissions");
        else
        {
            ShowHint("fb_updating_friends", null);
            Network.TryUpdateFriends();
        }
    }

    public override void AskAgain()
    {
        // The list is inactive while a hint is up, so friends are asked for again only when they
        // are on screen.
        if (m_FriendsScroll.ActiveSelf) Network.TryUpdateFriends();
    }

    /// <param name="button">the key of the text on the button that helps; null for no button</param>
    void ShowHint(string hint, string? button)
    {
        m_FriendsScroll.SetActive(false);
        m_Connect.SetActive(true);
        m_ConnectToFacebookHint.Text = Localization.Get(hint);
        m_FbConnectButton.SetActive(button is not null);
        if (button is not null) m_FbConnectButton.Text = Localization.Get(button);
    }

    [Listens(typeof(FacebookManager), nameof(FacebookManager.OnFriendsUpdated))]
    void OnFriendsUpdated(IReadOnlyList<FbFriendInfo> friends)
    {
        if (friends.Count == 0)
        {
            // An empty list can mean three things: the permission is missing, the friends are
            // known and there are none, or they are not known. Only the first has a button that
            // helps.
            if (Network.HasFriendsPermission()) ShowHint(Network.AreFriendsKnown ? "fb_no_friends_hint" : "unavailable_general", null);
            else ShowHint("fb_no_permissions_hint", "btn_grant_permissions");
            return;
        }
        m_Connect.SetActive(false);
        m_FriendsScroll.SetActive(true);
        // Friends are ranked by level, highest first. Index() counts from 0, so the added 1 gives
        // the top friend position 1.
        m_FriendsScroll.StayFor(() => m_FriendsScroll.Show<FriendListItem, (int Index, FbFriendInfo Info)>(
            [.. friends.OrderByDescending(static friend => friend.m_PlayerLevel).Index()],
            static (row, friend) => row.UpdateView(friend.Info, friend.Index + 1)));
    }

    void OnClickPlayTogether() => UIManager.Instance?.ShowDialog(typeof(FriendsServerDialog));

    void OnClickFbButton()
    {
        if (Network.HasFriendsPermission())
        {
            GoOn();
            return;
        }
        // The callback ends this wait before it looks at the result, so a failed login does not
        // leave the dialog waiting, and DoFbAuthenticate can start a wait of its own.
        Dialog.Waiting.Hold();
        Network.Login(() =>
        {
            Dialog.Waiting.End();
            if (Network.IsLoggedIn()) GoOn();
            else LoginDialog.NotifyProviderLoginError(AuthMode.Facebook);
        });
    }

    void GoOn()
    {
        if (Network.IsConnectedToProfile()) UpdateView();
        else DoFbAuthenticate();
    }

    void DoFbAuthenticate()
    {
        DialogWait wait = Dialog.Waiting;
        wait.Hold();
        Authenticator.Instance.AuthenticateWithProvider(AuthMode.Facebook, () =>
        {
            wait.End();
            UpdateView();
        }, error =>
        {
            wait.End();
            // With OtherProfile the player is asked which progress to keep: true restarts with the
            // other one, false reports the login error. If the question dialog cannot be had, this
            // case is treated like the other errors below.
            if (error.m_ServerErrorCode == ErrorCode.OtherProfile && UIManager.Instance?.GetDialog<ChoseProgressDialog>() is { } question)
                question.Show(AuthMode.Facebook, error.m_RequestResponse?.Get<JsonObject>("profile"), static isOther =>
                {
                    if (isOther) LoginDialog.RestartWith(AuthMode.Facebook);
                    else LoginDialog.NotifyProviderLoginError(AuthMode.Facebook);
                });
            else
            {
                LoginDialog.NotifyProviderLoginError(AuthMode.Facebook);
                if (error is ServerError) RequestsManager.Instance.LogError(error);
            }
        });
    }
}
