namespace Tyrmoria.DevTools;

/// <summary>The campaign, with the army as it stands.</summary>
sealed class CampaignMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    [Often(5)]
    public bool WinMission(Random dice)
    {
        if (Begin(dice) is not var (mission, difficulty)) return false;
        // The next mission opens when the result dialog has its reply.
        Session.Current.Wait(done => CampaignBattles.Win(mission, difficulty, mission.GetStagesAmount(difficulty), _ => done()));
        return true;
    }

    [Often(2)]
    public bool LoseMission(Random dice)
    {
        if (Begin(dice) is not var (mission, difficulty)) return false;
        CampaignBattles.Lose(mission, difficulty, 1);
        return true;
    }

    public bool ClaimMilestone(Random dice)
    {
        for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
            if (GameProgressDataStorage.Instance.GetProgressRewards(difficulty).Find(step => step.IsAvailableToClaimReward(difficulty, Player)) is { } step)
            {
                Session.Current.Wait(done => Milestones.Claim(step, difficulty, _ => done()));
                return true;
            }
        return false;
    }

    /// <summary>A mission that the player has only looked at has a record as well, so all of them get one.</summary>
    public override void CatchUp()
    {
        foreach (MissionData mission in MissionsDataStorage.Instance.Records) Player.GetMissionInfo(mission.Id);
    }

    public override IEnumerable<string> Tell()
    {
        for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
            if (Player.IsCampaignDifficultyOpened(difficulty))
                yield return $"{difficulty,-9} "
                    + $"{(Player.GetFirstUncompletedMissionData(difficulty) is { } next ? $"mission {next.GetMissionNumber()} is open" : "won to its end")}";
    }

    static (MissionData, MissionDifficulty)? Begin(Random dice)
    {
        MissionDifficulty difficulty = (MissionDifficulty)dice.Next((int)MissionDifficulty.Count);
        MissionData? mission = Player.GetFirstUncompletedMissionData(difficulty);
        if (!Player.IsMissionAvailable(mission, difficulty) || Player.GetArmy(PlayerArmyType.Default) is not { } army) return null;
        army.Save();
        CampaignBattles.Start(mission!, difficulty, CampaignBattles.UnitsCheck(army));
        return (mission!, difficulty);
    }
}
