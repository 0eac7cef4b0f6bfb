/*
 * Show stores the event info and fills in the hammer's name, amount and price before the dialog
 * opens; OnClickBuy relies on that stored info. A purchase goes through three steps: the event
 * must be active, the gems must suffice, and then the request is sent.
 */
namespace Tyrmoria.Game;

/// <summary>Sells hammers for crystals. It stays open after a purchase.</summary>
public sealed class FieldOfDreamsPurchaseDialog : BaseDialog
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Label m_HammerNameText = null!;
    [FromLayout] PriceButton m_PurchasePriceText = null!;

    FieldOfDreamsEventInfo m_EventInfo = null!;

    static MaterialData Hammer => MaterialsDataStorage.Instance.EventFieldOfDreamsHammer!;

    public void Show(FieldOfDreamsEventInfo info)
    {
        m_EventInfo = info;
        m_HammerNameText.Text = Localization.Get(Hammer.Name ?? "");
        m_ItemCell.SetupItemContent(null, Hammer.Id, info.GetData().HammerPurchaseAmount);
        m_PurchasePriceText.Show(Cost.Gems(info.GetData().HammerPurchasePrice));
        Show();
    }

    void OnClickBuy()
    {
        if (!m_EventInfo.IsActive())
        {
            Hide();
            return;
        }
        // With too few gems the player is redirected to the shop and no request is sent.
        if (!PlayerProfile.Instance.EnoughGems(m_EventInfo.GetData().HammerPurchasePrice, redirectToShopOnFail: true)) return;
        Waiting.Hold();
        m_EventInfo.BuyHammer(() =>
        {
            Waiting.End();
            UIManager.Instance?.GetDialog<RewardDialog>()?.ShowSingleMaterialReward(Hammer.Id, m_EventInfo.GetData().HammerPurchaseAmount);
        }, () =>
        {
            // Unlike a success, a failed purchase closes the dialog, with a notice that tells why.
            Waiting.End("event_unavailable");
            Hide();
        });
    }
}
