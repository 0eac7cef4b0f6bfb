using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>The arena and the ratings.</summary>
public static partial class GameRequest
{
    public static void PvpGetOpponents(OnReply done, OnError failed) => SendAction("PVP.LIST", null, done, failed);
    public static void PvpRefreshOpponents(OnReply done, OnError failed) => SendAction("PVP.LIST.REFRESH", new() { ["time"] = Now }, done, failed);
    public static void PvpGetRewards(OnReply done, OnError failed) => SendAction("PVP.SEASON.BRACKETS", null, done, failed);
    public static void PvpGetPvpSeasonInfo(OnReply done, OnError failed) => SendAction("PVP.SEASON", null, done, failed);

    /// <param name="id">The battle to avenge, or the opponent.</param>
    public static void StartPvpBattleCheck(PvpBattleType type, string id, OnReply done, OnError failed) =>
        SendAction(type == PvpBattleType.Revenge ? "PVP.BATTLE.REVENGE.PRECHECK" : "PVP.BATTLE.START.PRECHECK", Against(type, id), done, failed);

    /// <inheritdoc cref="StartPvpBattleCheck"/>
    public static void StartPvpBattle(PvpBattleType type, string id, JsonObject? unitsCheck, OnReply done, OnError failed)
    {
        JsonObject payload = Against(type, id);
        payload["units_check"] = Copy(unitsCheck);
        SendAction(type == PvpBattleType.Revenge ? "PVP.BATTLE.REVENGE" : "PVP.BATTLE.START", payload, done, failed);
    }

    public static void StartDefaultPvpBattle(string userId, OnReply done, OnError failed) =>
        SendAction("PVP.BATTLE.START", new() { ["user_id"] = userId }, done, failed);

    /// <param name="details">The battle's statistics.</param>
    public static void EndPvpBattle(string battleId, bool victory, JsonObject? details, OnReply done, OnError failed) =>
        SendAction("PVP.BATTLE.END", new() { ["battle_id"] = battleId, ["result"] = Outcome(victory), ["details"] = Copy(details) }, done, failed);

    public static void PvpGetHistory(OnReply done) => SendAction("PVP.HISTORY", null, done);
    public static void PvpGetHistoryDetails(string battleId, OnReply done, OnError failed) =>
        SendAction("PVP.HISTORY.DETAILS", new() { ["battle_id"] = battleId }, done, failed);
    public static void GetRevengePvpOpponentInfo(string battleId, OnReply done, OnError failed) =>
        SendAction("PVP.HISTORY.REVENGE", new() { ["battle_id"] = battleId }, done, failed);
    public static void PvpRefreshPvpTickets() => SendAction("PVP.TICKETS", new() { ["time"] = Now });

    public static void PvpRatingGetInfo(OnReply done, OnError failed) => SendAction("RATINGS.SEASON.PVP", null, done, failed);
    public static void XpRatingGetInfo(OnReply done, OnError failed) => SendAction("RATINGS.SEASON.XP", null, done, failed);

    static JsonObject Against(PvpBattleType type, string id) => new() { [type == PvpBattleType.Revenge ? "battle_id" : "user_id"] = id };
}
