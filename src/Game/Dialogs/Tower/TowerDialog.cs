using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The Tower, from the meadow to the stars: its floors, and the enemies or the gift behind the chosen door.</summary>
[ScreenName("Tower")]
public sealed partial class TowerDialog : BaseDialog
{
    /// <summary>For floors below this one, the list scrolls to its very end, so that the ground and the first door are visible as well.</summary>
    const int CellOffsetToApplyScrollOffset = 2;
    const float ClimbSeconds = 0.2f;

    /// <summary>The size of the enemies' figures.</summary>
    const float Zoom = 0.76f;

    [FromLayout] RecyclingList m_Scroll = null!;
    [FromLayout] Countdown m_ResetTimerText = null!;
    [FromLayout] Countdown m_RegenEnergyTimerText = null!;
    [FromLayout] Counter m_EnergyText = null!;
    [FromLayout] Popover m_EnergyHintPanel = null!;
    [FromLayout] Widget m_EnergyTimer = null!;
    [FromLayout] Label m_MissionName = null!;
    [FromLayout] Label m_Warnings = null!;
    [FromLayout] PowerAgainstPower m_MissionPower = null!;
    [FromLayout] Label m_Outlook = null!;
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] FigureView[] m_Enemies = null!;
    [FromLayout] Widget[] m_MissionInformationObjects = null!;
    [FromLayout] Widget[] m_GiftObjects = null!;
    [FromLayout] Label m_GiftWay = null!;
    [FromLayout] Widget m_Rules = null!;
    [FromLayout] Label m_StageConditionsDescription = null!;
    [FromLayout] TowerMissionRewardsPanel m_RewardsPanel = null!;
    [FromLayout] Price m_MissionPriceText = null!;
    [FromLayout] Button m_ButtonText = null!;

    /// <summary>The doors of each floor, from the bottom up.</summary>
    List<TowerStageData>[] m_ScrollData = [];
    TowerStageData? m_StageData;

    /// <summary>The door that is selected when the dialog opens; null for the next floor.</summary>
    TowerStageData? m_Left;

    static TowerInfo Tower => PlayerProfile.Instance.Tower;
    static TowerData Rules => GameData.Instance.Tower;

    /// <param name="what">the door of the last fight, which is selected again; otherwise the next floor is</param>
    protected internal override void Open(object? what)
    {
        m_Left = what as TowerStageData;
        Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        UINotificationsManager.Instance.MarkTowerShown();
        Tower.TryResetTowerSeason();
        if (m_ScrollData.Length == 0) m_ScrollData = FindFloors();
        UpdateResourcesText();
        UpdateTimers();
        int reached = Tower.MaximumCompletedTowerOrder + 1, target = reached < m_ScrollData.Length ? reached : m_ScrollData.Length - 1;
        TowerStageData stage = m_Left is { } left && Tower.IsTowerStageAvailable(left) ? left : m_ScrollData[target][0];
        m_Left = null;
        SetupStageInfoView(stage);
        m_Scroll.Show<TowerMissionsCell, List<TowerStageData>>([.. m_ScrollData.Reverse()],
            (cell, stages) => cell.InitCell(stages[0].Order, stages, stage => stage == m_StageData));
        ScrollToStage(stage.Order, 0);
    }

    protected override void OnHide()
    {
        StopTimers();
        base.OnHide();
    }

    static List<TowerStageData>[] FindFloors()
    {
        List<TowerStageData>[] floors =
            [.. Enumerable.Range(0, TowerStagesDataStorage.Instance.MaxStageOrder + 1).Select(static _ => new List<TowerStageData>())];
        foreach (TowerStageData stage in TowerStagesDataStorage.Instance.Records) floors[stage.Order].Add(stage);
        return floors;
    }

    void ScrollToStage(int stageNumber, float seconds)
    {
        bool isLow = stageNumber < CellOffsetToApplyScrollOffset;
        float share = isLow ? 1 : 0.5f;
        m_Scroll.JumpTo(m_ScrollData.Length - 1 - (isLow ? 0 : stageNumber), share, share, seconds, Ease.InCubic);
    }

    /// <summary>All floors are called alike, so their number belongs to the name.</summary>
    internal static string NameOf(TowerStageData stage)
    {
        string name = stage.StageMissionData?.GetNameLocalised(MissionDifficulty.Normal) ?? Localization.Get("tab_bonus");
        return $"{name}  ·  {Localization.Format("tower_floor", stage.Order + 1)}";
    }

    [Listens(typeof(TowerMissionObject), nameof(TowerMissionObject.OnClickItem))]
    internal void SetupStageInfoView(TowerStageData stage)
    {
        m_StageData = stage;
        m_Scroll.RefreshCells();
        m_RewardsPanel.SetupRewards(stage);
        m_MissionPriceText.Text = UIHelper.FormatLongNumber(stage.EnergyCost);
        ShowPrice();
        MissionData? mission = stage.StageMissionData;
        foreach (Widget part in m_MissionInformationObjects) part.SetActive(mission is not null);
        foreach (Widget part in m_GiftObjects) part.SetActive(mission is null);
        // Tells that this gift also opens the next floor: a player who can't win behind the other door could think that there is no way on.
        bool opensNext = stage.Order > Tower.MaximumCompletedTowerOrder && stage.Order < TowerStagesDataStorage.Instance.MaxStageOrder;
        m_GiftWay.Text = mission is null && opensNext ? Localization.Format("tower_gift_opens", stage.Order + 2) : "";
        m_GiftWay.SetActive(m_GiftWay.Text.Length > 0);
        m_ButtonText.Text = Localization.Get(mission is null ? "btn_claim" : "btn_to_battle");
        m_MissionName.Text = NameOf(stage);
        m_Warnings.Text = mission is null ? "" : MissionStory.Warn(mission, MissionDifficulty.Normal);
        m_Warnings.SetActive(m_Warnings.Text.Length > 0);
        m_Rules.SetActive(stage.Conditions.Length > 0);
        m_StageConditionsDescription.Text = string.Join('\n', stage.Conditions.Select(static condition => condition.GetDescription()));
        if (mission is not null) ShowEnemies(mission, stage);
    }

    void ShowEnemies(MissionData mission, TowerStageData stage)
    {
        List<SquadData> squads = mission.GetSquadsForDifficulty(MissionDifficulty.Normal).LastOrDefault() ?? [];
        double power = squads.Sum(static squad => squad.GetSquadPower());
        PlayerArmyInfo? army = PlayerProfile.Instance.GetArmy(PlayerArmyType.Default);
        // If the rules of the floor don't admit this squad, the player will fight with another one, so there is nothing to predict.
        bool isLetIn = army?.IsArmyMatchTowerStageConditions(stage) == true;
        m_Outlook.SetActive(isLetIn);
        if (isLetIn) m_MissionPower.Foresee(new TowerMissionConfig(stage), power, m_Outlook);
        else m_MissionPower.Show(army?.GetPower() ?? 0, power);
        m_Ground.Place = ResourcesHelper.GetBattleBackground(mission.Background);
        CampaignMissionDialog.ShowEnemies(m_Enemies, squads, Zoom);
    }

    /// <summary>The player's squad may be stronger now. The end of the season needs no check here: its countdown reports it and closes the dialog.</summary>
    protected internal override void Renew()
    {
        if (m_StageData is { } stage) SetupStageInfoView(stage);
        UpdateResourcesText();
    }

    /// <summary>Leaves the season's countdown alone: the season may end at the same moment, and the countdown has to report that.</summary>
    [Listens(typeof(TowerInfo), nameof(TowerInfo.OnTowerEnergyAmountChanged))]
    void OnEnergyChanged()
    {
        UpdateResourcesText();
        ShowNextEnergy();
    }

    void UpdateResourcesText()
    {
        m_EnergyText.Text = $"{Tower.GetEnergyAmount()}/{Rules.MaxEnergy}";
        ShowPrice();
    }

    void ShowPrice() => m_MissionPriceText.TooDear = Tower.GetEnergyAmount() < m_StageData?.EnergyCost;

    void UpdateTimers()
    {
        m_ResetTimerText.Show(Helper.ParseGameTimer(Rules.ResetTimerId!), OnSeasonOver);
        ShowNextEnergy();
    }

    void ShowNextEnergy()
    {
        if (Tower.IsMaxTowerEnergy()) m_RegenEnergyTimerText.Stop(Localization.Get("too_much_tower_energy"));
        else m_RegenEnergyTimerText.Show(TowerInfo.GetNextTowerEnergyUpdateTime(), OnEnergyChanged,
            static left => Localization.Format("tower_energy_generation_hint", Rules.EnergyRegenPerHour, UIHelper.TimeLeft(left)));
    }

    void StopTimers()
    {
        m_ResetTimerText.Stop();
        m_RegenEnergyTimerText.Stop();
    }

    void OnSeasonOver() => Navigator.Tell("tower_season_end", Hide);

    void OnClickStartBattle()
    {
        if (m_StageData is not { } stage) return;
        if (Tower.GetEnergyAmount() < stage.EnergyCost)
        {
            OnClickEnergy();
            Navigator.Tell("not_enough_tower_energy");
        }
        else if (!stage.IsBonusStage()) Battles.Begin(new TowerMissionConfig(stage));
        else if (Tower.IsTowerStageCompleted(stage)) Navigator.Tell("bonus_stage_reward_claimed");
        else TakeGift(stage);
    }

    void TakeGift(TowerStageData stage)
    {
        Waiting.Hold();
        TowerClimb.TakeGift(stage, reward =>
        {
            Waiting.End();
            if (reward is not null) UIManager.Instance?.GetDialog<RewardDialog>()?.Show(reward, RewardSource.Tower);
            m_Scroll.ReloadInPlace();
            if (stage.Order + 1 >= m_ScrollData.Length) return;
            SetupStageInfoView(m_ScrollData[stage.Order + 1][0]);
            ScrollToStage(stage.Order + 1, ClimbSeconds);
        }, refusal =>
        {
            Waiting.End();
            if (refusal == TowerClimb.Refusal.NoEnergy) Navigator.Tell("not_enough_tower_energy");
            else OnSeasonOver();
        });
    }

    void OnClickEnergy() => UIManager.Instance?.GetDialog<TowerEnergyBuyDialog>()?.Show();

    void OnClickEnergyTimer()
    {
        UpdateTimers();
        m_EnergyHintPanel.Open(m_EnergyTimer);
    }

    void OnClickHelper() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Tower);
}
