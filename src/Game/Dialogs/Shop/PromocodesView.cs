namespace Tyrmoria.Game;

/// <summary>A field for codes from letters and chats.</summary>
public sealed class PromocodesView : BankView
{
    [FromLayout] TextField m_CodeInput = null!;

    public override string Greeting => "shop_greeting_codes";

    public override void UpdateView() => m_CodeInput.Text = "";

    void OnClickApplyCode()
    {
        ShopDialog dialog = Dialog;
        dialog.Waiting.Hold();
        Shop.Redeem(m_CodeInput.Text, given =>
        {
            Answered();
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(given, RewardSource.PromoCode);
        }, reason =>
        {
            Answered();
            Navigator.Tell(reason);
        });

        void Answered()
        {
            dialog.Waiting.End();
            m_CodeInput.Text = "";
        }
    }
}
