namespace Tyrmoria.Game;

/// <summary>Asks somebody new whether he begins at the friend's who has invited him, and whoever stands before a closed door whether he goes there.</summary>
public sealed class InvitedDialog : BaseDialog
{
    [FromLayout] Label m_Text = null!;
    [FromLayout] Button m_StayButton = null!;

    Invitation? m_Invitation;
    Action? m_Stay;

    /// <param name="stay">he doesn't go there</param>
    /// <param name="isOutside">the server that he was on doesn't let him in</param>
    public void Show(Invitation invitation, Action stay, bool isOutside = false)
    {
        (m_Invitation, m_Stay) = (invitation, stay);
        m_Text.Text = Localization.Get(isOutside ? "friends_asked_again_text" : "friends_asked_text");
        m_StayButton.Text = Localization.Get(isOutside ? "btn_later" : "friends_asked_stay_btn");
        Show();
    }

    void OnClickVisit() => Waiting.Visit(m_Invitation!);

    void Stay()
    {
        Action? stay = m_Stay;
        m_Stay = null;
        Hide();
        stay?.Invoke();
    }

    protected internal override void OnClickAndroidBackButton() => Stay();
}

static class Visits
{
    /// <summary>Takes the invitation and goes there, or says why that can't be.</summary>
    public static void Visit(this DialogWait wait, Invitation invitation)
    {
        wait.Hold();
        Joining.Join(invitation, server =>
        {
            wait.End();
            Whereabouts.Go(server);
        }, failure => wait.End(failure switch
        {
            JoinFailure.Over => "friends_over",
            JoinFailure.Stranger => "friends_stranger",
            _ => "friends_silence",
        }));
    }
}
