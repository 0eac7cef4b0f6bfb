namespace Tyrmoria.Game;

/// <summary>A milestone: its mission, one or two rewards or a building that opens here, and what can be done now.</summary>
public sealed class MissionRewardItem : ListCell
{
    [FromLayout] Label m_MissionNumber = null!;
    [FromLayout] RewardView[] m_Rewards = null!;
    [FromLayout] Button m_ClaimButton = null!;
    [FromLayout] Label m_Order = null!;
    [FromLayout] Widget m_Taken = null!;
    [FromLayout] Label m_RewardHint = null!;
    [FromLayout] Bar m_Way = null!;
    [FromLayout] Plaque m_Cursor = null!;

    GameProgressData m_CurrentProgressData = null!;
    MissionDifficulty m_SelectedDifficulty;

    static PlayerProfile Player => PlayerProfile.Instance;
    static UIManager Manager => UIManager.Instance!;

    GameProgressRewardData? Reward => m_CurrentProgressData.GetRewardsForDifficulty(m_SelectedDifficulty);
    MissionData Mission => m_CurrentProgressData.MissionData!;
    bool IsRewarded => Player.GetMissionInfo(Mission.Id).IsRewarded(m_SelectedDifficulty);

    /// <summary>The building that this milestone opens; unknown if there is none, or if it has no screen.</summary>
    public static BaseBuildingType BuildingOf(GameProgressData step, MissionDifficulty difficulty)
    {
        BaseBuildingType building = GameData.Instance.GetMissionBuildingToOpen(step.MissionData?.Id, difficulty);
        return BuildingScreens.LeadsSomewhere(building) ? building : BaseBuildingType.unknown;
    }

    BaseBuildingType BuildingToRepair => BuildingOf(m_CurrentProgressData, m_SelectedDifficulty) is var building
        && building != BaseBuildingType.unknown && !Player.Base.IsBuildingRepaired(building)
        ? building : BaseBuildingType.unknown;

    internal void InitItem(GameProgressData data, MissionDifficulty difficulty, MilestoneWay way)
    {
        (m_CurrentProgressData, m_SelectedDifficulty) = (data, difficulty);
        m_MissionNumber.Text = Localization.Format("campaign_mission_name", Mission.GetMissionNumber());
        m_Way.Value = way.Share;
        m_Cursor.SetActive(way.Here is not null);
        if (way.Here is { } mission)
        {
            m_Cursor.Text = UIHelper.FormatLongNumber(mission);
            // The cursor stays within this bar. The end of the bar is the milestone, and the piece after it belongs to the next cell.
            m_Cursor.Offset = new(way.Share * (m_Way.Measure().X - m_Cursor.Measure().X), 0);
        }
        List<Action<RewardView>> shown = [];
        BaseBuildingType building = BuildingOf(data, difficulty);
        if (building != BaseBuildingType.unknown) shown.Add(view => view.ShowBuilding(building));
        if (MaterialsDataStorage.Instance.GetById(Reward?.m_MaterialId) is { } material)
            shown.Add(view => view.ShowMaterial(material, Reward!.m_MaterialAmount));
        if (LootboxesDataStorage.Instance.GetById(Reward?.m_LootboxId) is { } chest) shown.Add(view => view.ShowLootbox(chest));
        m_Rewards.Show(shown, (view, show) => { view.HasRoom = shown.Count == 1; show(view); });
        RefreshCellView();
    }

    bool IsWon => Player.IsMissionCompleted(Mission.Id, m_SelectedDifficulty);
    bool IsGiftReady => m_CurrentProgressData.IsAvailableToClaimReward(m_SelectedDifficulty, Player);

    bool AreMoreWaiting => Milestones.Waiting(m_SelectedDifficulty).Skip(1).Any();

    public override void RefreshCellView()
    {
        // The reward always comes before the building. A button that changes between the two would confuse
        // players, and those who go to the building first seldom come back for the reward.
        BaseBuildingType building = BuildingToRepair;
        bool canClaim = Reward is not null && !IsRewarded, canBuild = !canClaim && building != BaseBuildingType.unknown;
        m_ClaimButton.SetActive(canBuild || canClaim);
        m_ClaimButton.Text = Localization.Get(canBuild ? "btn_build" : IsGiftReady && AreMoreWaiting ? "btn_claim_all" : "btn_claim");
        bool isReady = canBuild ? Helper.IsBuildingUnlocked(building) : IsGiftReady;
        m_ClaimButton.Style = isReady ? ButtonStyle.Go : ButtonStyle.Asleep;
        m_Order.Text = !(canBuild || canClaim) ? "" : !isReady ? WhatComesFirst() : canBuild && Reward is not null ? Localization.Get("claimed_hint") : "";
        m_Taken.SetActive(!canBuild && !canClaim);
        m_RewardHint.Text = Localization.Get(IsRewarded || Reward is not null ? "claimed_hint" : "built_hint");
    }

    /// <summary>Tells why the button is grey.</summary>
    string WhatComesFirst() =>
        !IsWon ? Localization.Format("game_progress_mission_not_completed", Mission.GetMissionNumber())
        : Manager.GetDialog<GameProgressDialog>() is { ReadyMission: > 0 and var ready } ? Localization.Format("game_progress_claim_previous_rewards", ready)
        : "";

    void OnClickClaim()
    {
        if (IsGiftReady) Claim();
        else if (IsRewarded && BuildingToRepair == BaseBuildingType.unknown) Navigator.Tell("game_progress_reward_taken");
        else if (!IsWon) Navigator.Current.Toast(Localization.Format("game_progress_mission_not_completed", Mission.GetMissionNumber()));
        else if (BuildingToRepair is var building && building != BaseBuildingType.unknown && (Reward is null || IsRewarded))
            Manager.GetDialog<GameProgressDialog>()!.Repair(building);
        else Manager.GetDialog<GameProgressDialog>()!.PointAtReady();
    }

    public void Hop() => m_ClaimButton.Hop();

    /// <summary>Claims all waiting rewards at once. If there is only one and it is a chest, the player sees how it is opened.</summary>
    void Claim()
    {
        string? chest = AreMoreWaiting ? null : Reward?.m_LootboxId;
        BaseDialog dialog = Manager.GetDialog<GameProgressDialog>()!;
        dialog.Waiting.Hold();
        Milestones.ClaimAll(m_SelectedDifficulty, given =>
        {
            dialog.Waiting.End();
            Manager.GetDialog<RewardDialog>()?.Show(given, RewardSource.GameProgress, chest);
        });
    }
}
