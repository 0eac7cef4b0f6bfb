using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A mission for the developer's tools, with squads of its own and no place in the campaign.</summary>
public sealed class TestMissionData : MissionData
{
    protected override void ParseSquads(JsonElement json)
    {
        foreach (string squadId in json.Texts("squads"))
            if (TestSquadsDataStorage.Instance.GetById(squadId) is { } squad)
                StageSquads.Place(Squads[(int)squad.MissionDifficulty], squad);
    }
}

public sealed class TestMissionsDataStorage() : BaseDataStorage<TestMissionData, TestMissionsDataStorage>("test_missions");

public sealed class TestSquadsDataStorage() : BaseDataStorage<SquadData, TestSquadsDataStorage>("test_squads");
