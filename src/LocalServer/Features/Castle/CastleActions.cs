using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class CastleActions
{
    /// <summary>Repairs a building for good. A second call changes nothing.</summary>
    [Answers("BASE.REPAIR")]
    public static JsonObject Repair(ActionContext context)
    {
        string name = context.Payload.Text("building");
        BaseBuildingType building = Helper.ParseEnum(name, BaseBuildingType.unknown, ignoreCase: false);
        if (GameData.Instance.GetBaseBuildingUnlockingMissionId(building) is not { Length: > 0 } mission)
            throw RefusedException.NotUnderstood($"there is no building '{name}' to repair");
        if (!context.Player.Campaign.IsCompleted(mission, MissionDifficulty.Normal)) throw RefusedException.OutOfStep("the building's mission is not won");
        context.Player.Castle.Repaired.Add(building.ToString());
        return [];
    }
}
