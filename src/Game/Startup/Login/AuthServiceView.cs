/*
 * Draws one row from what Providers reports at the moment of UpdateView, and leaves the meaning of
 * a click to its owner.
 */
namespace Tyrmoria.Game;

/// <summary>One sign-in platform in the list of linked accounts.</summary>
sealed class AuthServiceView : Behaviour
{
    [FromLayout] Label m_Name = null!;
    [FromLayout] Icon m_CheckMark = null!;
    [FromLayout] Button m_Button = null!;

    public Signal Click => m_Button.Click;

    public void UpdateView(AuthMode mode)
    {
        bool isLinked = Providers.IsLinked(mode);
        m_Name.Text = Helper.AuthModeToString(mode);
        m_CheckMark.SetActive(isLinked);
        // A linked platform can't be clicked, so its row starts no second sign-in.
        m_Button.Interactable = !isLinked;
        m_Button.Text = Localization.Get(isLinked ? "btn_connected" : "btn_disconnected");
    }
}
