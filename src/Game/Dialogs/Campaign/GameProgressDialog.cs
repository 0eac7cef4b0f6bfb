using System.Collections;

namespace Tyrmoria.Game;

/// <summary>The rewards for progress in the campaign: a row of milestones above one bar. They are claimed in their order.</summary>
[ScreenName(Screen)]
public sealed partial class GameProgressDialog : BaseDialog
{
    public const string Screen = "GameProgress";

    const float SecPerCellJumpTime = 0.5f, LongestJump = 2;

    /// <summary>The number of milestones that are visible on each side of the one in the middle.</summary>
    const int SeenBeside = 2;

    /// <summary>The most seconds that the castle's view needs to reach a building.</summary>
    const float LongestWay = 5;

    [FromLayout] DialogTab[] m_DifficultyTabs = null!;
    [FromLayout] RecyclingList m_ScrollView = null!;

    List<GameProgressData> m_ProgressDatas = [];
    MissionDifficulty m_ChosenDifficulty;

    TabViews Tabs => field ??= new(m_DifficultyTabs, OnClickDifficultyTab);

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <param name="what">the difficulty to show; null for the one that the player chose last</param>
    protected internal override void Open(object? what)
    {
        if ((what == NextDeed.Called ? Player.FindUnclaimedGameProgressReward() : what as MissionDifficulty?) is { } difficulty)
            LocalGameState.UpdateChosenCampaignDifficulty(difficulty);
        Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        ChooseDifficulty(LocalGameState.ChosenCampaignDifficulty);
    }

    void ChooseDifficulty(MissionDifficulty difficulty)
    {
        m_ChosenDifficulty = difficulty;
        LocalGameState.UpdateChosenCampaignDifficulty(difficulty);
        Tabs.Select((int)difficulty);
        for (int i = 0; i < m_DifficultyTabs.Length; i++) m_DifficultyTabs[i].SetLocked(!Player.IsCampaignDifficultyOpened((MissionDifficulty)i));
        // A building whose screen doesn't exist isn't shown. A milestone that has nothing else is left out.
        m_ProgressDatas = [.. GameProgressDataStorage.Instance.GetProgressRewards(difficulty)
            .Where(step => step.GetRewardsForDifficulty(difficulty) is not null || MissionRewardItem.BuildingOf(step, difficulty) != BaseBuildingType.unknown)];
        m_ScrollView.Show<MissionRewardItem, GameProgressData>(m_ProgressDatas, (cell, step) => cell.InitItem(step, difficulty, WayTo(step)));
        JumpToNext();
    }

    /// <summary>The number of the mission that was won last; 0 before the first one.</summary>
    int Reached => Player.GetLastCompletedMission(m_ChosenDifficulty)?.m_Data?.GetMissionNumber() ?? 0;

    MilestoneWay WayTo(GameProgressData step)
    {
        int index = m_ProgressDatas.IndexOf(step), from = index > 0 ? Number(index - 1) : 0, to = Number(index), reached = Reached;
        bool isHere = reached > from && (reached <= to || index == m_ProgressDatas.Count - 1);
        return new(Math.Clamp((reached - from) / (float)Math.Max(1, to - from), 0, 1), isHere ? reached : null);
    }

    int Number(int index) => m_ProgressDatas[index].MissionData?.GetMissionNumber() ?? 0;

    /// <summary>Scrolls from the player's position to the next reward or building.</summary>
    void JumpToNext()
    {
        if (m_ProgressDatas.Count == 0) return;
        int reached = Reached;
        int start = Math.Max(0, m_ProgressDatas.FindIndex(step => step.MissionData?.GetMissionNumber() >= reached));
        m_ScrollView.JumpTo(start, 0.5f, 0.5f);
        int way = Math.Abs(FindNextStop().Index - start);
        // If the next reward is visible from the start, the player may press it at once. So the list jumps there
        // without an animation, during which the reward would slide away from under the mouse.
        GoToNext(way <= SeenBeside ? 0 : Math.Min(LongestJump, way * SecPerCellJumpTime));
    }

    int GetNextNotClaimedRewardCellIndex()
    {
        int next = m_ProgressDatas.FindIndex(step =>
            step.GetRewardsForDifficulty(m_ChosenDifficulty) is not null && !Player.GetMissionInfo(step.MissionData!.Id).IsRewarded(m_ChosenDifficulty)
            || MissionRewardItem.BuildingOf(step, m_ChosenDifficulty) is var building
                && building != BaseBuildingType.unknown && !Player.Base.IsBuildingRepaired(building));
        return next < 0 ? m_ProgressDatas.Count - 1 : next;
    }

    [Listens(typeof(Milestones), nameof(Milestones.OnRewardClaimed))]
    void OnRewardClaimed()
    {
        m_ScrollView.RefreshCells();
        GoToNext(SecPerCellJumpTime);
    }

    void GoToNext(float seconds)
    {
        (int index, float part) = FindNextStop();
        m_ScrollView.JumpTo(index, part, part, seconds, Ease.InOutCubic);
    }

    /// <summary>
    /// The next milestone with an unclaimed reward or a ruin comes to the middle, as long as the reward that can be claimed now stays fully visible.
    /// </summary>
    /// <returns>the index of a milestone, and which part of the view it goes to: 0.5 middle, 1 end</returns>
    (int Index, float Part) FindNextStop()
    {
        int next = GetNextNotClaimedRewardCellIndex(), ready = FindReady();
        return ready > next + 1 ? (ready, 1f) : (next, 0.5f);
    }

    /// <summary>The number of the mission whose reward can be claimed next; 0 if there is none.</summary>
    public int ReadyMission => FindReady() is var ready and >= 0 ? Number(ready) : 0;

    int FindReady() => m_ProgressDatas.FindIndex(step => step.IsAvailableToClaimReward(m_ChosenDifficulty, Player));

    /// <summary>Names the reward that can be claimed now, scrolls to it and lets its button hop, because players overlook a mere notice at the edge.</summary>
    public void PointAtReady()
    {
        int ready = FindReady();
        if (ready < 0) return;
        Navigator.Current.Toast(Localization.Format("game_progress_claim_previous_rewards", Number(ready)));
        m_ScrollView.JumpTo(ready, 0.5f, 0.5f, SecPerCellJumpTime, Ease.InOutCubic, () => (m_ScrollView.CellAt(ready) as MissionRewardItem)?.Hop());
    }

    /// <summary>
    /// Repairs a building in the castle. Then this dialog opens again for the next reward, unless the player has opened another one meanwhile.
    /// </summary>
    public void Repair(BaseBuildingType building)
    {
        RewardView.GoTo(building);
        UIManager.Instance?.StartRoutine(ComeBack(building));
    }

    IEnumerator ComeBack(BaseBuildingType building)
    {
        double latest = GameTime.RealtimeSinceStartup + LongestWay;
        yield return Wait.Until(() => Player.Base.IsBuildingRepaired(building) || GameTime.RealtimeSinceStartup > latest);
        yield return Wait.Seconds(BaseBuilding.RepairSeconds);
        if (UIManager.Instance?.IsAnyDialogShown() == false && !TutorialManager.Instance.IsUnderWay && Player.HasUnclaimedGameProgressReward()) Show();
    }

    void OnClickDifficultyTab(int difficultyIndex)
    {
        MissionDifficulty difficulty = (MissionDifficulty)difficultyIndex;
        if (difficulty == m_ChosenDifficulty) return;
        if (Player.IsCampaignDifficultyOpened(difficulty)) ChooseDifficulty(difficulty);
        else CampaignMissionDialog.TellWhatOpens(difficulty);
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Progress);
}

/// <summary>The piece of the road that leads to a milestone from the one before it.</summary>
/// <param name="Share">how much of it lies behind the player</param>
/// <param name="Here">the number of the mission that was won last, if it lies on this piece; otherwise null</param>
readonly record struct MilestoneWay(float Share, int? Here);
