/*
 * Follows the campaign from mission to mission and checks squads, gold, the reward track and the
 * idle zones. Each test first loads a balance through SmallBalance, because the storages are
 * reached through static Instance properties and answer from what was loaded. Tests that damage
 * the document load it inside Logged, so that they can compare both the surviving data and the
 * lines that were written. Player supplies the campaign progress where a result depends on what
 * someone has completed.
 */
namespace Tyrmoria.Balance.Tests;

public class CampaignTests
{
    static MissionData Mission(string id) => MissionsDataStorage.Instance.GetById(id)!;

    [Fact]
    public void The_campaign_leads_through_episodes_and_sectors_and_goes_round()
    {
        SmallBalance.Load();
        List<string> way = [];
        // Only a null from GetNextMissionData ends this walk, so the step after m4 must give null
        // and not lead back to m1.
        for (MissionData? at = MissionWays.FirstMission(); at is not null; at = at.GetNextMissionData()) way.Add(at.Id);
        Assert.Equal(["m1", "m2", "m3", "m4"], way);

        way.Clear();
        // Backwards the campaign does go round: the mission before m1 is m4. The walk therefore
        // has no end of its own, and the count stops it at five, one more than there are missions,
        // to show the turn.
        for (MissionData at = Mission("m4"); way.Count < 5; at = at.GetPreviousMissionData()!) way.Add(at.Id);
        Assert.Equal(["m4", "m3", "m2", "m1", "m4"], way);

        Assert.Equal("m4", MissionsDataStorage.Instance.LastCampaignMission!.Id);
        Assert.Equal(("first", "third"), (EpisodesDataStorage.Instance.StartEpisode!.Id, EpisodesDataStorage.Instance.LastEpisode!.Id));
        Assert.Equal(["valley", "coast"], SectorsDataStorage.Instance.GetCampaignSectors().Select(sector => sector.Id));
    }

    [Fact]
    public void A_chain_that_loops_or_breaks_ends_and_is_told()
    {
        List<string> log = SmallBalance.Logged(() => SmallBalance.Load(document =>
        {
            // Three different breaks: m2 leads back to m1, m4 leads to an id that does not exist,
            // and the second episode leads back to the first.
            document.Record("missions", "m2")["next_missions"] = new System.Text.Json.Nodes.JsonArray("m1");
            document.Record("missions", "m4")["next_missions"] = new System.Text.Json.Nodes.JsonArray("gone");
            document.Record("episodes", "second")["open_episodes"] = new System.Text.Json.Nodes.JsonArray("first");
        }));
        EpisodeData first = EpisodesDataStorage.Instance.GetById("first")!;
        // The list stops before m1 would come a second time, so m2 counts as the last mission of
        // the episode.
        Assert.Equal(["m1", "m2"], first.GetEpisodeMissionsList().Select(mission => mission.Id));
        Assert.Equal("m2", first.GetLastMission()!.Id);
        Assert.Equal("m4", EpisodesDataStorage.Instance.GetById("third")!.GetLastMission()!.Id);
        Assert.Equal("second", SectorsDataStorage.Instance.GetById("valley")!.GetLastEpisode()!.Id);
        Assert.Null(Mission("m4").GetNextMissionData());
        // The whole log is compared, so any further line or another order of these three fails the
        // test.
        Assert.Equal(
            [
                "Balance 'episodes': the way from 'first' leads back to 'first'",
                "Balance 'missions': the way from 'm1' leads back to 'm1'",
                "Balance 'missions': the way from 'm4' leads to 'gone', which is not there"
            ],
            log);
    }

    [Fact]
    public void Squads_stand_in_the_stage_and_difficulty_that_they_name()
    {
        List<string> log = SmallBalance.Logged(() => SmallBalance.Load(document =>
        {
            // In m1 the squad wolf_2 stands in the second stage. Here the only squad beside it
            // does not exist, so no first stage is filled and wolf_2 is refused with a wrong stage
            // index.
            document.Record("missions", "m3")["squads"] = new System.Text.Json.Nodes.JsonArray("wolf_2", "gone");
        }));
        MissionData mission = Mission("m1");
        // The outer index is the difficulty and each length is its number of stages: two on
        // Normal, one on Hard, none on the third. GetSquads counts stages from 1.
        Assert.Equal([2, 1, 0], mission.Squads.Select(stages => stages.Length));
        Assert.Equal("wolf_1", mission.GetSquads(MissionDifficulty.Normal, 1)!.Single().Id);
        Assert.Equal("wolf_2", mission.GetLastStageSquads(MissionDifficulty.Normal)!.Single().Id);
        Assert.Equal("wolf_hard", mission.GetSquads(MissionDifficulty.Hard, 1)!.Single().Id);
        Assert.Null(Mission("m3").GetSquads(MissionDifficulty.Normal, 1));
        Assert.Contains("missions | unknown stage squad [wrong stage index], mission id: m3, squad id: wolf_2", log);
        Assert.Contains("missions | unknown stage squad [null], mission id: m3, squad id: gone", log);
        Assert.Equal("ogre", Mission("trial").GetSiegeBoss()!.Id);
    }

    [Fact]
    public void The_crown_raises_gold_and_rounds_up()
    {
        SmallBalance.Load();
        Assert.Equal(5, Mission("m1").GetGoldReward(MissionDifficulty.Normal, default, new Player()));
        // Only HasCrown differs from the call before. Player ignores the time it is asked about,
        // so the default value does no harm.
        Assert.Equal(8, Mission("m1").GetGoldReward(MissionDifficulty.Normal, default, new Player { HasCrown = true }));
    }

    [Fact]
    public void Rewards_of_the_track_are_taken_one_after_the_other()
    {
        SmallBalance.Load();
        List<GameProgressData> track = GameProgressDataStorage.Instance.GetProgressRewards(MissionDifficulty.Normal);
        Assert.Equal(["m1", "m2", "m3", "m4"], track.Select(step => step.MissionData!.Id));
        // Steps without rewards stay in the track, here m2 and m4; whoever shows or claims rewards
        // has to ask HasRewards.
        Assert.Equal([true, false, true, false], track.Select(step => step.HasRewards()));
        Assert.Empty(GameProgressDataStorage.Instance.GetProgressRewards(MissionDifficulty.VeryHard));

        (string[] Completed, string[] Rewarded, string? Claimable)[] cases =
        [
            ([], [], null),
            (["m1"], [], "m1"),
            (["m1", "m2", "m3"], [], "m1"),
            (["m1", "m2", "m3"], ["m1"], "m3"),
            (["m1", "m3"], ["m1"], null),
            (["m1", "m2", "m3", "m4"], ["m1", "m3"], null)
        ];
        // With m1 to m3 completed and nothing taken, only m1 can be claimed; m3 follows once m1 is
        // rewarded. Completing m3 without m2 opens nothing, even though m2 has no reward itself.
        foreach ((string[] completed, string[] rewarded, string? claimable) in cases)
        {
            Player player = new(completed) { Rewarded = rewarded };
            // SingleOrDefault throws if two steps can be claimed at once, so this also checks that
            // there is at most one.
            Assert.Equal(claimable, track.SingleOrDefault(step => step.IsAvailableToClaimReward(MissionDifficulty.Normal, player))?.MissionData!.Id);
        }
    }

    [Fact]
    public void A_step_without_a_mission_is_left_out_of_the_track()
    {
        // The step p1 belongs to m1. With its mission gone it is dropped and logged, and the other
        // steps keep their order.
        List<string> log = SmallBalance.Logged(() => SmallBalance.Load(document =>
            document.Record("game_progress", "p1")["mission_id"] = "gone"));
        List<GameProgressData> track = GameProgressDataStorage.Instance.GetProgressRewards(MissionDifficulty.Normal);
        Assert.Equal(["m2", "m3", "m4"], track.Select(step => step.MissionData!.Id));
        Assert.Contains("Balance 'game_progress', record 'p1': no such mission", log);
    }

    /// <summary>
    /// The upper end of a zone belongs to it: 10 still pays 5, and 11 pays 7. Beyond the last zone,
    /// from 31, there is no reward at all rather than that of the nearest zone.
    /// </summary>
    [Theory]
    [InlineData(0, 5), InlineData(10, 5), InlineData(11, 7), InlineData(30, 7), InlineData(31, null)]
    public void Idle_rewards_follow_the_zones(int mission, int? gold)
    {
        SmallBalance.Load();
        Assert.Equal(gold, IdleGrindRewardsConfig.Instance.GetActualIdleGrindReward(mission)?.m_GoldReward);
    }
}
