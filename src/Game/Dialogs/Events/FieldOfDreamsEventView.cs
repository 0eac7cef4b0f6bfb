/*
 * Fills the event page from one FieldOfDreamsEventInfo. UpdateView stores it and the other methods
 * read it, so UpdateView must run before a click or a notification is handled. It refreshes the
 * whole page, while listeners and request callbacks refresh only the part that changed. A click
 * that sends a request holds Dialog.Waiting, and its success callback ends that wait before it
 * updates the page or shows a reward.
 */
namespace Tyrmoria.Game;

/// <summary>The event "The Buried Garden": the slabs, the best reward below them, and the ways to get hammers.</summary>
public sealed partial class FieldOfDreamsEventView : EventView
{
    [FromLayout] FieldOfDreamsEventItem[] m_Slots = null!;
    [FromLayout] Label m_HammersAmountText = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] ScrollView m_DescriptionPanel = null!;
    [FromLayout] Widget m_RefreshButton = null!;
    [FromLayout] EventRewardPanel m_BestRewardPanel = null!;
    [FromLayout] Label m_CurrentQuestDescription = null!;
    [FromLayout] Bar m_CurrentQuestProgress = null!;
    [FromLayout] Button m_CompleteQuestButton = null!;
    [FromLayout] RedPoint m_QuestNotification = null!;
    [FromLayout] Countdown m_FreeHammerTimerText = null!;
    [FromLayout] Widget m_FreeHammerButtonGroup = null!;
    [FromLayout] PriceButton m_BuyHammerButtonGroup = null!;

    FieldOfDreamsEventInfo m_CurrentEventInfo = null!;

    /// <summary>The slabs in the order of the server's slot numbers.</summary>
    internal IReadOnlyList<FieldOfDreamsEventItem> Slots => m_Slots;

    static string HammerId => MaterialsDataStorage.Instance.EventFieldOfDreamsHammer!.Id;

    public override GameEventType GetEventType() => GameEventType.FieldOfDreams;
    public override IReadOnlyList<Type> GetLinkedDialogs() => [typeof(FieldOfDreamsPurchaseDialog)];

    public override void UpdateView(EventInfo info)
    {
        m_CurrentEventInfo = (FieldOfDreamsEventInfo)info;
        InitSlots();
        // Only a full update scrolls back to the top; opening a slab goes through UpdateViewState
        // and leaves the position alone.
        m_DescriptionPanel.ScrollPosition = 0;
        UpdateQuestPanel();
        UpdateViewState();
        UpdateFreeHammerPanel();
        // The price is set only here. Later refreshes just switch the button group on or off.
        m_BuyHammerButtonGroup.Show(Cost.Gems(m_CurrentEventInfo.GetData().HammerPurchasePrice));
    }

    void InitSlots()
    {
        // The position in the layout array becomes the slot number, so reordering the slabs in the
        // layout would tie them to other slots.
        foreach ((int index, FieldOfDreamsEventItem slot) in m_Slots.Index()) slot.InitItem(index, m_CurrentEventInfo);
    }

    /// <summary>
    /// With 9 slabs in the layout, 8 opened gives false and 9 gives true.
    /// </summary>
    bool IsFieldOpened() => m_CurrentEventInfo.GetOpenedSlotsAmount() >= m_Slots.Length;

    /// <summary>
    /// Runs after a hammer is gained or spent and after a slab opens, so the callbacks below
    /// needn't refresh the hammer amount themselves.
    /// </summary>
    [Listens(typeof(FieldOfDreamsEventInfo), nameof(FieldOfDreamsEventInfo.OnHammersAmountChanged))]
    [Listens(typeof(FieldOfDreamsEventItem), nameof(FieldOfDreamsEventItem.OnItemOpen))]
    void UpdateViewState()
    {
        m_RefreshButton.SetActive(IsFieldOpened());
        m_DescriptionPanel.SetActive(!IsFieldOpened());
        // Once the best reward has been found, the text no longer asks the player to look for it.
        m_DescriptionText.Text = Localization.Get(m_CurrentEventInfo.IsTopRewardFound() ? "field_best_found" : m_CurrentEventInfo.GetData().Description ?? "");
        m_HammersAmountText.Text = $"×{m_CurrentEventInfo.HammersAmount}";
        // Without a top reward the panel keeps what it showed before.
        if (m_CurrentEventInfo.TopRewardInfo is { } best) m_BestRewardPanel.SetupRewardImage(best, m_CurrentEventInfo.IsTopRewardFound());
    }

    [Listens(typeof(FieldOfDreamsEventInfo), nameof(FieldOfDreamsEventInfo.OnQuestUpdated))]
    void UpdateQuestPanel()
    {
        bool isDone = m_CurrentEventInfo.IsQuestCompleted();
        // Progress 3 of 4 gives "3/4" and a bar value of 0.75. Without a quest the goal is 0, and
        // the check below keeps the bar at 0 instead of dividing by zero.
        int goal = m_CurrentEventInfo.CurrentQuestData?.GoalValue ?? 0, progress = m_CurrentEventInfo.CurrentQuestProgress;
        m_CurrentQuestDescription.Text = Localization.Get(m_CurrentEventInfo.CurrentQuestData?.Description ?? "");
        (m_CurrentQuestProgress.Text, m_CurrentQuestProgress.Value) = ($"{progress}/{goal}", goal > 0 ? (float)progress / goal : 0);
        m_CompleteQuestButton.Interactable = isDone;
        m_QuestNotification.Object.SetActive(isDone);
    }

    /// <summary>Also called when the countdown ends, because then the buttons change as well.</summary>
    void UpdateFreeHammerPanel()
    {
        bool isReady = m_CurrentEventInfo.IsFreeHammerAvailable();
        m_FreeHammerButtonGroup.SetActive(isReady);
        m_BuyHammerButtonGroup.Object.SetActive(!isReady);
        // If the next free hammer would come at or after the end of the event, a fixed text
        // replaces the countdown. Otherwise the countdown gets this method as its callback, so its
        // end swaps the buttons.
        if (isReady) m_FreeHammerTimerText.Stop(Localization.Get("ready"));
        else if (m_CurrentEventInfo.GetNextFreeHammerTime() >= m_CurrentEventInfo.EndTime) m_FreeHammerTimerText.Stop(Localization.Get("field_last_hammer"));
        else m_FreeHammerTimerText.Show(m_CurrentEventInfo.GetNextFreeHammerTime(), UpdateFreeHammerPanel);
    }

    void OnClickCollectOrBuyButton()
    {
        // Availability is checked at the press, so a press without a free hammer leads to the
        // purchase dialog.
        if (!m_CurrentEventInfo.IsFreeHammerAvailable())
        {
            UIManager.Instance?.GetDialog<FieldOfDreamsPurchaseDialog>()?.Show(m_CurrentEventInfo);
            return;
        }
        Dialog.Waiting.Hold();
        m_CurrentEventInfo.CollectFreeHammer(() =>
        {
            Dialog.Waiting.End();
            // Hides the free button again and starts the countdown to the next hammer.
            UpdateFreeHammerPanel();
            ShowHammer();
        }, TellGone);
    }

    void OnClickRefreshButton()
    {
        if (!IsFieldOpened()) return;
        Dialog.Waiting.Hold();
        m_CurrentEventInfo.RefreshField(() =>
        {
            Dialog.Waiting.End();
            // The slabs are set up from the same info object, which RefreshField has updated by
            // now; UpdateViewState then counts the opened ones again.
            InitSlots();
            UpdateViewState();
        }, TellGone);
    }

    void OnClickTakeQuestReward()
    {
        if (!m_CurrentEventInfo.IsQuestCompleted()) return;
        Dialog.Waiting.Hold();
        // The quest panel isn't refreshed here, because UpdateQuestPanel listens to
        // OnQuestUpdated.
        m_CurrentEventInfo.CompleteQuest(() =>
        {
            Dialog.Waiting.End();
            ShowHammer();
        }, TellGone);
    }

    static void ShowHammer() => UIManager.Instance?.GetDialog<RewardDialog>()?.ShowSingleMaterialReward(HammerId, 1);
}
