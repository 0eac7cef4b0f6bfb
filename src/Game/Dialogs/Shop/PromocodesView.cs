namespace Tyrmoria.Game;

/// <summary>A field for codes from letters and chats.</summary>
public sealed class PromocodesView : BankView
{
    [FromLayout] TextField m_CodeInput = null!;

    public override string Greeting => "shop_greeting_codes";

    public override void UpdateView()
    {
        m_CodeInput.Limit = Constants.CodeCharactersLimit;
        m_CodeInput.Text = "";
        m_CodeInput.Focus();
    }

    void OnClickApplyCode()
    {
        ShopDialog dialog = Dialog;
        dialog.Waiting.Hold();
        Shop.Redeem(m_CodeInput.Text, given =>
        {
            dialog.Waiting.End();
            m_CodeInput.Text = "";
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(given, RewardSource.PromoCode);
        }, reason =>
        {
            // Most often a single letter is wrong. The code stays in the field, so that the player can correct it.
            dialog.Waiting.End();
            m_CodeInput.Focus();
            Navigator.Tell(reason);
        });
    }
}
