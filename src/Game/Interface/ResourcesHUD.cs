using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>The player's gold and crystals, above the dialog that wants to show them.</summary>
public sealed partial class ResourcesHUD : BehaviourOn<Canvas>
{
    const int OrderWithoutDialog = 2;
    const float FromEdge = 24, BetweenCounters = 28;

    [FromLayout] Box m_Bars = null!;
    [FromLayout] ResourceBar m_GoldBar = null!;
    [FromLayout] ResourceBar m_GemsBar = null!;

    PageFrame? m_Page;

    BaseDialog? m_Dialog;

    protected override void OnEnabled() => UpdateValues();

    public void UpdateValues()
    {
        SetGoldValue();
        SetGemsValue();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGoldAmountChanged))]
    public void SetGoldValue() => m_GoldBar.SetValue(PlayerProfile.Instance.Gold);

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGemsAmountChanged))]
    public void SetGemsValue() => m_GemsBar.SetValue(PlayerProfile.Instance.Gems);

    ResourceBar BarOf(HudResourceType type) => type == HudResourceType.Gold ? m_GoldBar : m_GemsBar;

    /// <summary>Leaves an amount that the player has already got out of the counter until it is presented.</summary>
    public void Expect(HudResourceType type, long amount) => BarOf(type).Expect(amount);

    /// <summary>Cancels what was still to be presented: the counters show the real amounts at once.</summary>
    public void Settle()
    {
        m_GoldBar.Settle();
        m_GemsBar.Settle();
    }

    /// <summary>Lets coins fly to the counter, which shows the amount when they arrive. The player has already got it.</summary>
    /// <param name="from">the widget from which the coins fly; null for the middle of the window</param>
    public void AddCurrency(HudResourceType type, long amount, Widget? from = null)
    {
        bool isGold = type == HudResourceType.Gold;
        SoundController.Instance?.PlaySound(isGold ? "Sounds/UI/count_gold" : "Sounds/UI/count_diamond");
        ResourceBar bar = BarOf(type);
        bar.AddValueAnimated(amount, FlyingCoins.Seconds);
        SKRect start = from?.WorldBox ?? SKRect.Create(Interface.Size.X / 2, Interface.Size.Y / 2, 0, 0);
        FlyingCoins.Fly(Home, isGold ? "i_gold" : "i_crystals", amount, start, bar.Target.WorldBox);
    }

    public void SetOrderForDialog(BaseDialog? dialog)
    {
        Home.SortingOrder = (dialog?.SortingOrder ?? OrderWithoutDialog) + 1;
        m_Dialog = dialog;
        UpdateButtonState();
        // Above a sheet that doesn't cover its page the counters stay where they were on the page.
        if (dialog is null || dialog.Canvas is PageFrame) m_Page = dialog?.Canvas as PageFrame;
        LateUpdate();
    }

    /// <summary>
    /// Places the money to the left of a page's close button, and at the same place in a scene, and the page's own counters to the left of the money. Amounts
    /// and window sizes change, so this is checked in each frame. It does nothing while the positions are right.
    /// </summary>
    protected override void LateUpdate()
    {
        if (m_Page is { ActiveInTree: false }) m_Page = null;
        m_Bars.Shift = new Vector2(FromEdge - (m_Page?.MoneyRight ?? PageFrame.SceneMoneyRight), 0);
        m_Page?.MoneyRoom = m_Bars.Measure().X + BetweenCounters;
    }

    /// <summary>Shows the plus only where a click on it leads somewhere.</summary>
    [Listens(typeof(TutorialManager), nameof(TutorialManager.OnTutorialStarted))]
    [Listens(typeof(TutorialManager), nameof(TutorialManager.OnTutorialEnded))]
    void UpdateButtonState()
    {
        bool isOn = (m_Dialog is null || m_Dialog.ResourcesHud == BaseDialog.ResourcesHudDisplayMode.WithButtons)
            && !TutorialManager.Instance.IsActive() && Navigator.Current.CanOpen(GameNavigator.Shop);
        m_GoldBar.SetButton(isOn);
        m_GemsBar.SetButton(isOn);
    }
}

public enum HudResourceType { Gold = 0, Crystals = 1 }
