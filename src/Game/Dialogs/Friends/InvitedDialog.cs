namespace Tyrmoria.Game;

/// <summary>Asks somebody new whether he begins at the friend's who has invited him.</summary>
public sealed class InvitedDialog : BaseDialog
{
    Invitation? m_Invitation;
    Action? m_Stay;

    /// <param name="stay">he begins here</param>
    public void Show(Invitation invitation, Action stay)
    {
        (m_Invitation, m_Stay) = (invitation, stay);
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
