namespace Tyrmoria.Client;

/// <summary>The campaign, its rewards, and what the squad gathers while the player is away.</summary>
public static partial class GameRequest
{
    /// <param name="unitsCheck">each hero on the field with level and rank ("12.3"), or null</param>
    public static void MissionStart(string missionId, MissionDifficulty difficulty, JsonObject? unitsCheck, OnReply done)
    {
        JsonObject payload = new() { ["mission_id"] = missionId, ["difficulty"] = (int)difficulty };
        if (unitsCheck is not null) payload["units_check"] = Copy(unitsCheck);
        SendAction("MAP.MISSION.START", payload, done);
    }

    public static void MissionWin(string missionId, MissionDifficulty difficulty, int stage, OnReply done) =>
        SendAction("MAP.MISSION.END", CreateMissionWinPayload(missionId, difficulty, stage), done);
    public static void MissionLose(string missionId, int stage, MissionDifficulty difficulty, OnReply done) =>
        SendAction("MAP.MISSION.END", CreateMissionEndPayload(missionId, difficulty, stage, false), done);

    public static void GetGameProgressReward(string missionId, MissionDifficulty difficulty, OnReply done) =>
        SendAction("MAP.PROGRESS.REWARD", new() { ["mission_id"] = missionId, ["difficulty"] = (int)difficulty }, done);

    public static void GetMapChestReward(string spawnId, OnReply done, OnError failed) =>
        SendAction("MAP.CHESTS.GET", new() { ["spawn_id"] = spawnId }, done, failed);
    public static void UpdateMapRewards(OnReply done, OnError failed) => SendAction("MAP.CHESTS.LIST", null, done, failed);

    public static void IdleGrindGetInfo(OnReply done) => SendAction("IDLE_GRIND.INFO", null, done);
    public static void IdleGrindCollect(OnReply done, OnError failed) => SendAction("IDLE_GRIND.COLLECT", null, done, failed);
    public static void IdleGrindCollectInstant(OnReply done) => SendAction("IDLE_GRIND.COLLECT_INSTANT", new() { ["time"] = Now }, done);
    public static void GetMissionAdWatchedReward(string adToken, OnReply done) =>
        SendAction("AD.VIDEO.MISSION.WATCHED", new() { ["ad_token"] = adToken }, done);

    /// <summary>Opens one of the castle's own chests, which victories bring.</summary>
    /// <param name="crystals">paid for the time that was left</param>
    public static void OpenLootbox(string id, int crystals, OnReply done) =>
        SendAction("LOOTBOXES.OPEN", new() { ["id"] = id, ["crystals"] = crystals }, done);

    static JsonObject CreateMissionWinPayload(string missionId, MissionDifficulty difficulty, int stage) =>
        CreateMissionEndPayload(missionId, difficulty, stage, true);

    static JsonObject CreateMissionEndPayload(string missionId, MissionDifficulty difficulty, int stage, bool victory) =>
        new() { ["mission_id"] = missionId, ["result"] = Outcome(victory), ["difficulty"] = (int)difficulty, ["stage"] = stage };
}
