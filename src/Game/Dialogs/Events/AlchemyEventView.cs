namespace Tyrmoria.Game;

/// <summary>The event "The Big Pot": a simple recipe and a royal one, and the rewards for the points that cooking earns.</summary>
public sealed partial class AlchemyEventView : EventView
{
    [FromLayout] EventRewardPanel m_BestRewardPanel = null!;
    [FromLayout] EventRewardPanel m_NextRewardPanel = null!;
    [FromLayout] BaseItemCell m_FreeReagentIcon = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] Button m_BtnCollectBuy = null!;
    [FromLayout] RedPoint m_BtnCollectBuyNotif = null!;
    [FromLayout] Label m_CurrentPointsText = null!;
    [FromLayout] AlchemyCasePanel m_CommonAlchemyCasePanel = null!;
    [FromLayout] AlchemyCasePanel m_LegendaryAlchemyCasePanel = null!;
    [FromLayout] Icon m_Pot = null!;
    [FromLayout] ScrollView m_DescriptionScroll = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] RedPoint m_BtnCreateAlchemyNotif = null!;

    AlchemyEventCase? m_CurrentAlchemyCase;
    AlchemyEventInfo m_EventInfo = null!;

    AlchemyEventData Data => m_EventInfo.GetData();

    public override GameEventType GetEventType() => GameEventType.Alchemy;
    public override IReadOnlyList<Type> GetLinkedDialogs() => [typeof(AlchemyRewardsDialog), typeof(AlchemyEventConfirmPurchaseDialog)];

    public static bool IsRoyal(AlchemyEventCase recipe) => MaterialsDataStorage.Instance.GetById(recipe.ReagentMaterialId)?.Quality != ItemQuality.Common;

    public override void UpdateView(EventInfo info)
    {
        m_EventInfo = (AlchemyEventInfo)info;
        ShowRecipes();
        UpdateRewards();
        m_DescriptionText.Text = Localization.Get(Data.Description ?? "");
        m_DescriptionScroll.ScrollPosition = 0;
        m_FreeReagentIcon.SetupItemContent(null, Data.FreeReagentId, Data.FreeReagentAmount);
        UpdateFreeReagentPanel();
        UpdateRedPoints();
    }

    /// <summary>If the event has only one of the two recipes, the panel of the other one is hidden.</summary>
    void ShowRecipes()
    {
        foreach ((AlchemyCasePanel panel, bool isRoyal) in (ReadOnlySpan<(AlchemyCasePanel, bool)>)[(m_LegendaryAlchemyCasePanel, true),
            (m_CommonAlchemyCasePanel, false)])
        {
            AlchemyEventCase? recipe = Array.FindLast(Data.Cases, recipe => IsRoyal(recipe) == isRoyal);
            panel.Object.SetActive(recipe is not null);
            if (recipe is null) continue;
            panel.SetupPanelView(recipe);
            panel.OnClickPanel();
        }
    }

    void UpdateRewards()
    {
        m_CurrentPointsText.Text = Localization.Format("current_alchemy_points", m_EventInfo.CurrentPoints);
        m_BestRewardPanel.Object.SetActive(Data.Rewards.Length > 0);
        m_NextRewardPanel.Object.SetActive(Data.Rewards.Length > 0);
        if (Data.Rewards.Length == 0) return;
        m_BestRewardPanel.SetupRewardImage(Data.Rewards[^1], Localization.Get("best_reward"), m_EventInfo.IsAllRewardsTaken());
        if (m_EventInfo.GetNextReward() is { } next)
            m_NextRewardPanel.SetupRewardImage(next,
                Localization.Format("next_reward_require_points", next.RequiredPoints - m_EventInfo.CurrentPoints), taken: false);
        else m_NextRewardPanel.SetupRewardImage(Data.Rewards[^1], Localization.Get("next_reward"), taken: true);
    }

    [Listens(typeof(MaterialPlayerItem), nameof(MaterialPlayerItem.OnAmountChanged))]
    void UpdateRedPoints()
    {
        m_BtnCreateAlchemyNotif.Object.SetActive(m_EventInfo.CanCreateAlchemy());
        m_BtnCollectBuyNotif.Object.SetActive(m_EventInfo.IsFreeReagentAvailable());
    }

    void UpdateFreeReagentPanel()
    {
        bool isReady = m_EventInfo.IsFreeReagentAvailable();
        m_BtnCollectBuy.Text = Localization.Get(isReady ? "btn_collect" : "btn_buy");
        m_BtnCollectBuy.Style = isReady ? ButtonStyle.Go : ButtonStyle.Plain;
        if (isReady) m_TimerText.Stop(Localization.Get("ready"));
        else if (m_EventInfo.GetNextFreeReagentTime() >= m_EventInfo.EndTime) m_TimerText.Stop(Localization.Get("alchemy_last_reagent"));
        else m_TimerText.Show(m_EventInfo.GetNextFreeReagentTime(), OnFreeReagentReady);
    }

    void OnFreeReagentReady()
    {
        UpdateFreeReagentPanel();
        UpdateRedPoints();
    }

    void OnClickCollectOrBuyButton()
    {
        if (!m_EventInfo.IsFreeReagentAvailable())
        {
            ShowReagents();
            return;
        }
        Dialog.Waiting.Hold();
        m_EventInfo.CollectFreeReagent(() =>
        {
            Dialog.Waiting.End();
            OnFreeReagentReady();
            UIManager.Instance?.GetDialog<RewardDialog>()?.ShowSingleMaterialReward(Data.FreeReagentId!, Data.FreeReagentAmount);
        }, TellGone);
    }

    void ShowReagents() => UIManager.Instance?.GetDialog<AlchemyEventConfirmPurchaseDialog>()?.Show(m_EventInfo);

    void OnClickCreateAlchemy()
    {
        if (m_CurrentAlchemyCase is not { } recipe) return;
        if (!AlchemyEventInfo.HasReagent(recipe)) Navigator.Tell("alchemy_not_enough_reagents", ShowReagents);
        else if (!AlchemyEventInfo.HasSource(recipe)) TellShortOf(recipe.SourceMaterialId, recipe.SourceMaterialAmount);
        else UIManager.Instance?.GetDialog<AlchemyFXDialog>()?.ShowAlchemy(recipe, m_EventInfo, () =>
        {
            UpdateRewards();
            UpdateRedPoints();
        });
    }

    static void TellShortOf(string? materialId, int wanted) => Navigator.Current.Toast(Localization.Format("alchemy_not_enough_dust",
        Localization.Get(MaterialsDataStorage.Instance.GetById(materialId)?.Name ?? ""),
        PlayerProfile.Instance.Inventory.GetMaterialsAmount(materialId), wanted));

    void OnClickRewardPanel() => UIManager.Instance?.GetDialog<AlchemyRewardsDialog>()?.ShowRewards(m_EventInfo);

    [Listens(typeof(AlchemyCasePanel), nameof(AlchemyCasePanel.OnCaseChoose))]
    void Choose(AlchemyEventCase recipe)
    {
        m_CurrentAlchemyCase = recipe;
        m_Pot.Drawing = AlchemyFXDialog.PotOf(recipe);
    }
}
