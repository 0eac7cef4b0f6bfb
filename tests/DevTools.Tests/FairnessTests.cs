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
    [InlineData("mission_6", 5, Fights, Fights)]
    [InlineData("mission_6", 10, 0, Fights / 4)]
    [InlineData("mission_10", 8, Fights - 3, Fights)]
    [InlineData("mission_10", 11, 0, Fights / 2)]
    [InlineData("mission_10_again", 11, Fights - 2, Fights)]
    public void A_new_player_wins_loses_and_comes_back(string army, int mission, int least, int most)
    {
        BalanceLoader.Load(BalanceSource.Expand());
        MissionData fight = MissionsDataStorage.Instance.Records.First(record => record.GetMissionNumber() == mission);
        int victories = 0;
        for (ulong seed = 1; seed <= Fights; seed++)
        {
            using HeadlessBattle battle = new(new CampaignMissionConfig(fight, MissionDifficulty.Normal), TestArmies.Find(army)!, seed);
            battle.Run();
            if (battle.IsVictory) victories++;
        }
        Assert.InRange(victories, least, most);
    }
}
