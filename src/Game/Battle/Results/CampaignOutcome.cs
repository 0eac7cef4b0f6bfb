using Tyrmoria.Battle;

namespace Tyrmoria.Game;

sealed class CampaignOutcome : BattleOutcome
{
    /// <summary>After each fifth mission the player is sent home, because there is mostly something new to see.</summary>
    const int MissionsAtATime = 5;

    protected override ResultScreen Victory(Contexts contexts)
    {
        (MissionData mission, MissionDifficulty difficulty) = Mission(contexts);
        MissionData? next = mission.GetNextMissionData();
        bool isSentHome = next is not null && mission.GetMissionNumber() % MissionsAtATime == 0;
        if (isSentHome) next = null;
        if (next is not null) BattleScene.PaintAhead(next.Background);
        // A lesson waits for one certain button. Others are hidden, because they would do nothing.
        bool isLesson = TutorialManager.Instance.IsActive(), leadsOn = TutorialManager.Instance.IsStageRunning<Mission2>();
        return new ResultScreen
        {
            Text = Story(mission, difficulty, isSentHome),
            UpLeft = isLesson ? null : ResultButton.Statistics(),
            BottomLeft = leadsOn || isSentHome ? null : ResultButton.ToBase(),
            UpRight = isSentHome ? ResultButton.Milestones() : null,
            BottomRight = isSentHome ? ResultButton.HomeFirst() : isLesson && !leadsOn ? null : ResultButton.Next(next, difficulty),
            HasStars = difficulty != MissionDifficulty.Normal,
            Experience = mission.AccountXp,
            Next = isLesson && !leadsOn ? null : next,
            Difficulty = difficulty,
            Reward = CampaignBattles.LastReward,
        };
    }

    protected override ResultScreen Defeat(Contexts contexts)
    {
        (MissionData mission, MissionDifficulty difficulty) = Mission(contexts);
        return new ResultScreen
        {
            Text = mission.GetNameLocalised(difficulty),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = ResultButton.ToBase(),
            BottomRight = ResultButton.Retry(),
        };
    }

    /// <summary>The text of the result: the mission, what it has opened, and the reason if the player is sent home.</summary>
    internal static string Story(MissionData mission, MissionDifficulty difficulty, bool isSentHome)
    {
        string name = mission.GetNameLocalised(difficulty), opened = difficulty == MissionDifficulty.Normal ? Openings.With(mission.GetMissionNumber()) : "";
        if (EpisodesDataStorage.Instance.GetById(mission.EpisodeId)?.Name is { } place) name += $" · {Localization.Get(place)}";
        string news = opened.Length > 0 ? Localization.Format("level_up_opens", opened) : "";
        // Says why the player is sent home: a reward waits there, or it is only time for a rest. A building that can be repaired doesn't count as a reward.
        if (isSentHome)
            news = $"{news} {Localization.Get(PlayerProfile.Instance.FindUnclaimedGameProgressReward() is null ? "victory_rest" : "victory_go_home")}".Trim();
        return $"{name}\n{news}".TrimEnd();
    }

    static (MissionData, MissionDifficulty) Mission(Contexts contexts)
    {
        CampaignMissionConfig config = (CampaignMissionConfig)contexts.meta.missionConfig.value;
        return (config.Data, config.Difficulty);
    }
}
