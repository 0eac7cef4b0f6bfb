using System.Numerics;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The player's gold and crystals, above whichever dialog wants to show them.</summary>
public sealed class ResourcesHUD : BehaviourOn<Canvas>
{
    const int OrderWithoutDialog = 2;
    const float FromEdge = 24, BetweenCounters = 28;

    [FromLayout] Box m_Bars = null!;
    [FromLayout] ResourceBar m_GoldBar = null!;
    [FromLayout] ResourceBar m_GemsBar = null!;

    PageFrame? m_Page;

    public void SetGoldValue(long gold) => m_GoldBar.SetValue(gold);
    public void SetGemsValue(long gems) => m_GemsBar.SetValue(gems);

    public void AddCurrency(HudResourceType type, long amount) => (type == HudResourceType.Gold ? m_GoldBar : m_GemsBar).AddValueAnimated(amount);

    public void SetOrderForDialog(BaseDialog? dialog)
    {
        Home.SortingOrder = (dialog?.SortingOrder ?? OrderWithoutDialog) + 1;
        UpdateButtonState(dialog);
        m_Page = dialog?.Canvas as PageFrame;
        LateUpdate();
    }

    /// <summary>
    /// On a page the money stands left of the cross, and the page's own counters left of the money. Amounts grow and
    /// windows change, so this is looked at in each frame; nothing happens while it is right.
    /// </summary>
    protected override void LateUpdate()
    {
        m_Bars.Shift = new Vector2(FromEdge - (m_Page?.MoneyRight ?? FromEdge), 0);
        m_Page?.MoneyRoom = m_Bars.Measure().X + BetweenCounters;
    }

    void UpdateButtonState(BaseDialog? dialog)
    {
        bool isOn = dialog is null || dialog.ResourcesHud == BaseDialog.ResourcesHudDisplayMode.WithButtons;
        m_GoldBar.SetButton(isOn);
        m_GemsBar.SetButton(isOn);
    }
}

public enum HudResourceType { Gold = 0, Crystals = 1 }
