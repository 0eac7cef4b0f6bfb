using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A candle for the stairs: energy for crystals.</summary>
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
        Wait(true);
        bool isAsked = TowerClimb.TryBuyEnergy(() =>
        {
            Wait(false);
            Hide();
        }, () =>
        {
            Wait(false);
            TellFull();
        });
        if (!isAsked) Wait(false);
    }

    static void TellFull() => Navigator.Current.Toast(Localization.Get("too_much_tower_energy"));

    void Wait(bool isWaiting)
    {
        if (isWaiting) LockDialog();
        else UnlockDialog();
        if (isWaiting) ShowLoadingIndicator();
        else HideLoadingIndicator();
    }
}
