using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools.Tests;

/// <summary>The promise of the first evening: it begins with victories, then whoever cares for nobody is beaten, and levels turn it.</summary>
public class FairnessTests
{
    const int Fights = 20;

    [Theory]
    [InlineData("start", 1, Fights, Fights)]
    [InlineData("start", 2, Fights, Fights)]
    [InlineData("mission_6", 11, 0, Fights / 4)]
    [InlineData("mission_10", 8, Fights - 3, Fights)]
    [InlineData("mission_10", 11, 0, Fights / 2)]
    [InlineData("mission_10_again", 11, Fights - 2, Fights)]
    public void A_new_player_wins_loses_and_comes_back(string army, int mission, int least, int most) =>
        Assert.InRange(Victories(army, mission, UltimateHabit.AtOnce), least, most);

    [Theory]
    [InlineData("mission_4", 5)]
    [InlineData("mission_6", 6)]
    [InlineData("mission_6", 7)]
    public void Clumsy_hands_win_the_first_hour_and_idle_ones_every_other_fight(string army, int mission)
    {
        Assert.InRange(Victories(army, mission, UltimateHabit.Slowly), Fights - 2, Fights);
        Assert.InRange(Victories(army, mission, UltimateHabit.InFirstStage), Fights - 2, Fights);
        Assert.InRange(Victories(army, mission, UltimateHabit.Never), Fights / 5, Fights - 2);
    }

    static int Victories(string army, int mission, UltimateHabit ultimates)
    {
        BalanceLoader.Load(BalanceSource.Expand());
        MissionData fight = MissionsDataStorage.Instance.Records.First(record => record.GetMissionNumber() == mission);
        int victories = 0;
        for (ulong seed = 1; seed <= Fights; seed++)
        {
            using HeadlessBattle battle = new(new CampaignMissionConfig(fight, MissionDifficulty.Normal), TestArmies.Find(army)!, seed, ultimates: ultimates);
            battle.Run();
            if (battle.IsVictory) victories++;
        }
        return victories;
    }
}
