using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools.Tests;

public class BattleFilesTests
{
    [Fact]
    public void What_is_written_is_the_mission_that_was_asked_for()
    {
        Assert.Equal(0, DevCommands.Run(["battlefiles", "--mission", "10", "--army", "middle"]));

        CampaignMissionConfig asked = new(TestMissions.Find("10-1")!, MissionDifficulty.Normal);
        TestMissionConfig written = new(JsonNode.Parse(File.ReadAllText(TestMissionConfig.FilePath))!.AsObject());
        Assert.Equal((asked.MaxStages(), asked.StageTimeLimit(1), asked.FieldBackground()),
            (written.MaxStages(), written.StageTimeLimit(1), written.FieldBackground()));
        for (int stage = 1; stage <= asked.MaxStages(); stage++) Assert.Equal(Enemies(asked, stage), Enemies(written, stage));
        Assert.Equal(Heroes(TestArmies.Find("middle")!), Heroes(TestArmies.Read(JsonNode.Parse(File.ReadAllText(TestArmies.FilePath))!.AsArray())));
    }

    static IEnumerable<(string?, int, int)> Enemies(IMissionConfig mission, int stage) => Heroes(mission.GetEnemies(stage)!);
    static IEnumerable<(string?, int, int)> Heroes(IEnumerable<ISquad> squads) =>
        squads.Select(static squad => (squad.GetUnitId(), squad.GetUnitLevel(), squad.GetFieldCellIndex()));
}
