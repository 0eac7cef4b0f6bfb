namespace Tyrmoria.Game;

/// <summary>Where the player is when the game finds an invitation.</summary>
public enum InvitedFrom
{
    /// <summary>The player has no castle yet.</summary>
    Nowhere,
    OwnCastle,
    /// <summary>The server that the player was on refuses entry.</summary>
    ClosedDoor,
}

/// <summary>Asks a player who has an invitation on the clipboard whether to accept it.</summary>
public sealed class InvitedDialog : BaseDialog
{
    [FromLayout] Label m_Text = null!;
    [FromLayout] Button m_StayButton = null!;

    Invitation? m_Invitation;
    Action? m_Stay;
    /// <summary>Whether a player who declines now won't be asked about this invitation again.</summary>
    bool m_IsDecided;

    /// <param name="stay">called if the player declines</param>
    public void Show(Invitation invitation, InvitedFrom place, Action stay)
    {
        (m_Invitation, m_Stay, m_IsDecided) = (invitation, stay, place != InvitedFrom.ClosedDoor);
        (m_Text.Text, string button) = place switch
        {
            InvitedFrom.OwnCastle => (Localization.Format("friends_asked_castle_text", Localization.Get("friends_title")), "progress_alert_button_n"),
            InvitedFrom.ClosedDoor => (Localization.Get("friends_asked_again_text"), "btn_later"),
            _ => (Localization.Get("friends_asked_text"), "friends_asked_stay_btn"),
        };
        m_StayButton.Text = Localization.Get(button);
        Show();
    }

    void OnClickVisit()
    {
        // If the friend's server doesn't answer, the game there may just be closed: the player will be asked again another time.
        m_IsDecided = false;
        // The reason replaces the question. A short notice above it could vanish unread, and the button would seem to do nothing.
        Waiting.Visit(m_Invitation!, reason => m_Text.Text = reason);
    }

    void Stay()
    {
        Action? stay = m_Stay;
        m_Stay = null;
        if (m_IsDecided) OpenInvitation.Decide(m_Invitation!);
        Hide();
        stay?.Invoke();
    }

    protected internal override void OnClickAndroidBackButton() => Stay();
}

static class Visits
{
    /// <summary>Takes the invitation and goes there, or says why that can't be.</summary>
    /// <param name="refused">shows the reason; if null, a notice shows it</param>
    public static void Visit(this DialogWait wait, Invitation invitation, Action<string>? refused = null)
    {
        wait.Hold();
        Joining.Join(invitation, server =>
        {
            wait.End();
            Whereabouts.Go(server);
        }, failure =>
        {
            if (failure == JoinFailure.Over) OpenInvitation.Decide(invitation);
            string reason = failure switch
            {
                JoinFailure.Over => "friends_over",
                JoinFailure.Stranger => "friends_stranger",
                _ => "friends_silence",
            };
            if (refused is null)
            {
                wait.End(reason);
                return;
            }
            wait.End();
            refused(Localization.Get(reason));
        });
    }
}
