using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Scout missions, dungeons and the tower.</summary>
public static partial class GameRequest
{
    public static void ScoutGetInfo(OnReply done, OnError failed) => SendAction("SCOUT.LIST", null, done, failed);
    public static void ScoutGetSharedList(OnReply done, OnError failed) => SendAction("SCOUT.SHARED.LIST", null, done, failed);
    public static void ScoutMissionShare(string missionId, OnReply done, OnError failed) =>
        SendAction("SCOUT.SHARE", Mission(missionId), done, failed);
    public static void ScoutMissionStartCheck(string missionId, OnReply done, OnError failed) =>
        SendAction("SCOUT.MISSION.START.PRECHECK", Mission(missionId), done, failed);
    public static void ScoutMissionStart(string missionId, JsonObject? unitsCheck, OnReply done, OnError failed) =>
        SendAction("SCOUT.MISSION.START", Mission(missionId, unitsCheck), done, failed);
    public static void UpdateScoutMissionInfo(string missionId, OnReply done, OnError failed) =>
        SendAction("SCOUT.MISSION.INFO", Mission(missionId), done, failed);

    /// <param name="token">the token from the reply to the start of this attempt</param>
    public static void ScoutMissionEnd(string missionId, string token, MissionHp enemies, bool victory, int stage, OnReply done, OnError failed) =>
        SendAction("SCOUT.MISSION.END", new()
        {
            ["mission_id"] = missionId,
            ["result"] = Outcome(victory),
            ["squads"] = enemies.ToJson(),
            ["damage"] = enemies.GetLastEnemyDamagePercent(),
            ["token"] = token,
            ["stage"] = stage,
        }, done, failed);

    public static void DungeonsGetInfo(OnReply done) => SendAction("DUNGEONS.LIST", null, done);
    public static void DungeonsBuyAttempt() => SendAction("DUNGEONS.BUY.ATTEMPT", new() { ["time"] = Now });
    public static void DungeonsUnlock(string dungeonId) => SendAction("DUNGEONS.UNLOCK", new() { ["dungeon_id"] = dungeonId });

    public static void StartEndlessDungeon(string dungeonId, string missionId, JsonObject? unitsCheck, OnReply done, OnError failed) =>
        SendAction("DUNGEONS.MISSION.START",
            new() { ["dungeon_id"] = dungeonId, ["mission_id"] = missionId, ["units_check"] = Copy(unitsCheck) }, done, failed);

    public static void StopEndlessDungeon(string token, int stage, bool noReward, bool floorDone, OnReply done) =>
        SendAction("DUNGEONS.MISSION.END", new() { ["stage"] = stage, ["token"] = token, ["no_reward"] = noReward, ["floor_done"] = floorDone }, done);

    public static void TowerMissionStart(string stageId, JsonObject? unitsCheck, OnReply done, OnError failed) =>
        SendAction("THE_TOWER.MISSION.START", new() { ["tower_stage_id"] = stageId, ["units_check"] = Copy(unitsCheck) }, done, failed);

    public static void TowerMissionEnd(string token, OnReply done) =>
        SendAction("THE_TOWER.MISSION.END", new() { ["token"] = token }, done);
    public static void TowerMissionLost(string token, OnReply done, OnError failed) =>
        SendAction("THE_TOWER.MISSION.LOST", new() { ["token"] = token }, done, failed);
    public static void TowerMissionGetBonus(string stageId, OnReply done, OnError failed) =>
        SendAction("THE_TOWER.CLAIM.REWARD", new() { ["tower_stage_id"] = stageId }, done, failed);
    public static void TowerBuyEnergy(OnReply done, OnError failed) => SendAction("THE_TOWER.BUY_ENERGY", null, done, failed);

    static JsonObject Mission(string missionId) => new() { ["mission_id"] = missionId };
    static JsonObject Mission(string missionId, JsonObject? unitsCheck) =>
        new() { ["mission_id"] = missionId, ["units_check"] = Copy(unitsCheck) };
}
