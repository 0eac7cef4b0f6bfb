using System.Collections;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The buttons over the castle. Each of them leads to a screen; which ones can be seen, each knows by itself.</summary>
sealed partial class CastleCanvas : Behaviour
{
    [FromLayout] Widget m_TopGroup = null!;
    [FromLayout] Widget m_BottomGroup = null!;
    [FromLayout] HudButton[] m_Buttons = null!;

    /// <summary>Where offers and running events hang their buttons.</summary>
    [FromLayout] public Widget m_SideRightGroup = null!;

    Routine? m_DailyDealTimer;

    public static CastleCanvas? Instance { get; private set; }

    public static void Create(Node scene) => Layouts.CreateScreen(typeof(CastleCanvas), scene)?.Object.SetActive(true);

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnEnabled()
    {
        ScreenMarks.Badges.OnChanged += OnBadgeChanged;
        TutorialManager.OnTutorialStarted += UpdateAllNotifications;
        TutorialManager.OnTutorialEnded += RefreshButtons;
    }

    protected override void OnDisabled()
    {
        ScreenMarks.Badges.OnChanged -= OnBadgeChanged;
        TutorialManager.OnTutorialStarted -= UpdateAllNotifications;
        TutorialManager.OnTutorialEnded -= RefreshButtons;
    }

    protected override void Start()
    {
        PlayerProfile.Instance.SendLoginAnalytics();
        if (UIManager.Instance is { } manager) (manager.TopGroup, manager.BottomGroup) = (m_TopGroup, m_BottomGroup);
        RefreshButtons();
        WaitForDailyDeal();
        OpenQueuedDialog();
    }

    void RefreshButtons()
    {
        foreach (HudButton button in m_Buttons) button.Refresh();
    }

    public void UpdateAllNotifications()
    {
        foreach (HudButton button in m_Buttons) button.UpdateNotification();
    }

    void OnBadgeChanged(string screen)
    {
        foreach (HudButton button in m_Buttons)
            if (button.Screen == screen) button.UpdateNotification();
        if (screen == GameNavigator.Shop) WaitForDailyDeal();
    }

    /// <summary>A new day has a new free deal.</summary>
    void WaitForDailyDeal()
    {
        m_DailyDealTimer?.Stop();
        m_DailyDealTimer = StartRoutine(Wait());

        static IEnumerator Wait()
        {
            TimeSpan left = Helper.ParseGameTimer(GameData.Instance.Global.DealsDailyTimerId) - ServerTime.UtcNow;
            yield return Core.Wait.Seconds((float)Math.Max(1, left.TotalSeconds));
            ScreenMarks.Badges.Update(GameNavigator.Shop);
        }
    }
}
