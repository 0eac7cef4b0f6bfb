/*
 * Sells the reagent of one recipe for gems. SetupItem stores the recipe, its event and the owning
 * dialog, and OnClickBuy relies on all three, so SetupItem has to run before the first click.
 */
namespace Tyrmoria.Game;

/// <summary>The spice of a recipe, and what it costs.</summary>
public sealed class AlchemyPurchaseReagentItem : Behaviour
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Label m_ReagentNameText = null!;
    [FromLayout] PriceButton m_PurchasePriceText = null!;

    AlchemyEventCase m_CurrentCase = null!;
    AlchemyEventInfo m_EventInfo = null!;
    BaseDialog m_Dialog = null!;

    public void SetupItem(BaseDialog dialog, AlchemyEventCase recipe, AlchemyEventInfo info)
    {
        (m_Dialog, m_CurrentCase, m_EventInfo) = (dialog, recipe, info);
        m_ReagentNameText.Text = Localization.Get(MaterialsDataStorage.Instance.GetById(recipe.ReagentMaterialId)?.Name ?? "");
        m_ItemCell.SetupItemContent(null, recipe.ReagentMaterialId, recipe.ReagentPurchaseAmount);
        m_PurchasePriceText.Show(Cost.Gems(recipe.ReagentPurchasePrice));
    }

    void OnClickBuy()
    {
        // The event can end while the dialog is open, so this is checked at the click and not only
        // at setup.
        if (!m_EventInfo.IsActive())
        {
            m_Dialog.Hide();
            return;
        }
        // Returns before Hold, so that a player without enough gems leaves no waiting state
        // behind. After Hold, both callbacks must call End.
        if (!PlayerProfile.Instance.EnoughGems(m_CurrentCase.ReagentPurchasePrice, redirectToShopOnFail: true)) return;
        m_Dialog.Waiting.Hold();
        m_EventInfo.BuyReagent(m_CurrentCase, () =>
        {
            m_Dialog.Waiting.End();
            UIManager.Instance?.GetDialog<RewardDialog>()?.ShowSingleMaterialReward(m_CurrentCase.ReagentMaterialId!, m_CurrentCase.ReagentPurchaseAmount);
        }, () =>
        {
            m_Dialog.Waiting.End("event_unavailable");
            m_Dialog.Hide();
        });
    }
}
