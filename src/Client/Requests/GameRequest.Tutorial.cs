namespace Tyrmoria.Client;

/// <summary>During the tutorial, actions are gathered as complete envelopes and sent together with the stage.</summary>
public static partial class GameRequest
{
    public static void TutorialCompleteStage(TutorialGroupType group, JsonArray? actions, OnReply done, OnError? failed = null) =>
        SendTutorial("TUTORIAL.STAGE", new() { ["group"] = group.ToString(), ["actions"] = Copy(actions) }, done, failed);

    public static JsonObject CreateMissionWinPostBody(string missionId, MissionDifficulty difficulty, int stage) =>
        CreateDefaultPostBody("MAP.MISSION.END", CreateMissionWinPayload(missionId, difficulty, stage));
    public static JsonObject CreateEquipUnitPostBody(string unitId, string equipmentId) =>
        CreateDefaultPostBody("EQUIP.SET", CreateEquipUnitPayload(unitId, equipmentId));
    public static JsonObject CreateUnitLevelUpPostBody(string unitId, int levels) =>
        CreateDefaultPostBody("UNIT.AWARD.LEVEL", CreateUnitLevelUpPayload(unitId, levels));
    public static JsonObject CreateUseSoulStonePostBody(string materialId, int amount) =>
        CreateDefaultPostBody("MATERIALS.USE", CreateUseSoulStonePayloadBody(materialId, amount));
    public static JsonObject CreateRepairBaseBuildingPostBody(BaseBuildingType buildingType) =>
        CreateDefaultPostBody("BASE.REPAIR", CreateRepairBaseBuildingPayload(buildingType));
    public static JsonObject CreateUpdateArmyPostBody(PlayerArmyType army, IEnumerable<(string HeroId, int SquadIndex)> squads) =>
        CreateDefaultPostBody("ARMY.UPDATE", CreateUpdateArmyPayload(army, squads));
}
