namespace Tyrmoria.Game;

public sealed class CampaignMenuItem : BattleMenuItem
{
    static MissionDifficulty Difficulty => LocalGameState.ChosenCampaignDifficulty;

    /// <summary>Always: behind it also lies the road loot. A campaign that is won is only dimmed.</summary>
    protected override bool IsOpen => true;

    protected override bool HasNews => UINotificationsManager.Instance.HasGrindNotification();

    protected override bool IsDimmed => PlayerProfile.Instance.IsCampaignCompleted(Difficulty);

    /// <summary>A won difficulty is named as well: another one may be open, where nothing is won yet.</summary>
    protected override string State => PlayerProfile.Instance.GetFirstUncompletedMissionData(Difficulty) is { } next
        ? $"{Localization.Format("campaign_mission_name", next.GetMissionNumber())}  ·  {Localization.Get(Difficulty.ToString())}"
        : $"{Localization.Get("campaign_completed_message")}\n{Localization.Get(Difficulty.ToString())}";

    public override void OnClickItem() => Navigator.Current.Open("Campaign");

    protected override void OnEnabled()
    {
        IdleGrindInfo.OnInfoUpdated += UpdateNotification;
        LocalGameState.OnCampaignDifficultyChanged += UpdateView;
    }

    protected override void OnDisabled()
    {
        IdleGrindInfo.OnInfoUpdated -= UpdateNotification;
        LocalGameState.OnCampaignDifficultyChanged -= UpdateView;
    }
}
