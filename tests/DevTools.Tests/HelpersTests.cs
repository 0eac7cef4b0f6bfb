using System.Text.RegularExpressions;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools.Tests;

public class HelpersTests
{
    /// <summary>Her medicine had killed Averil's hawk, and healed the ancestor who was to go.</summary>
    [Fact]
    public void Oomi_sends_her_ancestors_home_and_nobody_elses_helpers()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        MissionData mission = MissionsDataStorage.Instance.Records.First(static record => record.GetMissionNumber() == 30);
        StringWriter text = new();
        FightLog log = new(text, static key => key);
        using HeadlessBattle battle =
            new(new CampaignMissionConfig(mission, MissionDifficulty.Normal), SampleSquads.Of(["osric", "oomi", "averil", "fennu"], 40), 1, view: log);
        log.Run(battle);
        Assert.All(["hawk", "sapling", "ancestor"], helper => Assert.Contains($"summons unit_{helper}", text.ToString()));
        string[] sent = [.. Regex.Matches(text.ToString(), @"unit_oomi hits unit_(hawk|sapling|ancestor).* ([\d.]+) left")
            .Select(static blow => $"{blow.Groups[1]} {blow.Groups[2]}").Distinct()];
        Assert.Equal(["ancestor 0"], sent);
    }
}
