/*
 * Shows the amount and price of Tower energy from the game data and buys it through TowerClimb.
 * Full energy leads to the same message whether it is noticed before the request or reported by
 * the second callback.
 */
namespace Tyrmoria.Game;

/// <summary>Sells energy for the Tower, for crystals.</summary>
public sealed class TowerEnergyBuyDialog : BaseDialog
{
    [FromLayout] Label m_EnergyBuyHintText = null!;
    [FromLayout] PriceButton m_EnergyBuyPriceText = null!;

    protected override void OnShow()
    {
        base.OnShow();
        m_EnergyBuyHintText.Text = Localization.Format("energy_buy_hint", GameData.Instance.Tower.BuyEnergyAmount);
        m_EnergyBuyPriceText.Show(Cost.Gems(GameData.Instance.Tower.BuyEnergyCost));
    }

    void OnClickBuyEnergy()
    {
        if (PlayerProfile.Instance.Tower.IsMaxTowerEnergy())
        {
            TellFull();
            return;
        }
        Waiting.Hold();
        bool isAsked = TowerClimb.TryBuyEnergy(() =>
        {
            Waiting.End();
            Hide();
        }, () =>
        {
            Waiting.End();
            TellFull();
        });
        // If nothing was asked, the wait begun above is ended here instead of in a callback.
        if (!isAsked) Waiting.End();
    }

    static void TellFull() => Navigator.Tell("too_much_tower_energy");
}
