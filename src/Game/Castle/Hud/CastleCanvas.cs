using System.Collections;

namespace Tyrmoria.Game;

/// <summary>The buttons over the castle. Each of them leads to a screen; which ones can be seen, each knows by itself.</summary>
sealed partial class CastleCanvas : Behaviour
{
    [FromLayout] HudButton[] m_Buttons = null!;
    [FromLayout] SpecialOfferObject m_SpecialOfferButton = null!;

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
        PromoOffersManager.OnOffersUpdateFinished += m_SpecialOfferButton.SetSpecialOffer;
        StockSpecialOfferIcon.OnOfferExpired += m_SpecialOfferButton.SetSpecialOffer;
        EventsManager.OnEventsUpdated += OnEventsUpdated;
        TutorialManager.OnTutorialStarted += RefreshButtons;
        TutorialManager.OnTutorialEnded += RefreshButtons;
    }

    protected override void OnDisabled()
    {
        ScreenMarks.Badges.OnChanged -= OnBadgeChanged;
        PromoOffersManager.OnOffersUpdateFinished -= m_SpecialOfferButton.SetSpecialOffer;
        StockSpecialOfferIcon.OnOfferExpired -= m_SpecialOfferButton.SetSpecialOffer;
        EventsManager.OnEventsUpdated -= OnEventsUpdated;
        TutorialManager.OnTutorialStarted -= RefreshButtons;
        TutorialManager.OnTutorialEnded -= RefreshButtons;
    }

    void OnEventsUpdated(IReadOnlyList<EventInfo> events) => RefreshButtons();

    protected override void Start()
    {
        PlayerProfile.Instance.SendLoginAnalytics();
        RefreshButtons();
        StartRoutine(FollowClock());
    }

    /// <summary>One lesson may follow the other while the castle stays open, and the next one points at a button that is new.</summary>
    void RefreshButtons()
    {
        foreach (HudButton button in m_Buttons) button.Refresh();
        m_SpecialOfferButton.SetSpecialOffer();
    }

    void OnBadgeChanged(string screen)
    {
        foreach (HudButton button in m_Buttons)
            if (button.Screen == screen) button.UpdateNotification();
    }

    /// <summary>A new day, new goods, a full road: whoever leaves the castle open sees them come.</summary>
    static IEnumerator FollowClock()
    {
        for (;;)
        {
            yield return Wait.RealSeconds(60);
            if (DungeonsManager.Instance.IsInited) DungeonsManager.Instance.TryRefreshDungeons();
            if (EventsManager.Instance.NeedUpdateEvents()) EventsManager.Instance.UpdateEvents(fullUpdate: true);
            ScreenMarks.Badges.UpdateAll();
            ScreenMarks.Highlights.Update(GameNavigator.Market);
        }
    }
}
