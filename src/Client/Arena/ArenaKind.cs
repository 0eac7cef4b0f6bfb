using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>A fight against another player, whose squad is known.</summary>
public abstract class DuelKind : BattleKind
{
    public override double? GetEnemyPower(IMissionConfig mission) => ((mission as PvPMissionConfig)?.OpponentInfo as PvpOpponentInfo)?.GetPowerValue();
}

/// <summary>
/// A practice among friends doesn't count, so it starts without asking the server. The server is only told how it ended, to report it to the friend.
/// </summary>
public sealed class FriendlyKind : DuelKind
{
    public override void End(BattleEnd end)
    {
        end.Store(null);
        PvPMissionConfig mission = (PvPMissionConfig)end.Contexts.meta.missionConfig.value;
        if (mission.OpponentInfo is PvpOpponentInfo { OpponentID: { Length: > 0 } friend, IsNeighbour: false })
            // This fight has no id of its own, so the friend's id is sent. A server that doesn't know such fights refuses the call, which does no harm.
            GameRequest.EndPvpBattle(friend, end.IsVictory, null, static _ => { }, static _ => true);
    }
}

/// <summary>Fights in the Arena, and revenge for earlier ones.</summary>
public sealed class ArenaKind : DuelKind
{
    static readonly int[] s_NoRevenge = [ErrorCode.UnknownFight, ErrorCode.AlreadyRevenged, .. ErrorCode.NoRevenge];

    public override void Start(BattleStart start)
    {
        PvPMissionConfig mission = (PvPMissionConfig)start.Contexts.meta.missionConfig.value;
        Begin(mission, start.UnitsCheck, _ => start.Load(),
            error => IsRefused(mission.PvpBattleType, error) && start.Refuse(Localization.Get("pvp_is_not_available")));
    }

    public override void End(BattleEnd end)
    {
        PvPMissionConfig mission = (PvPMissionConfig)end.Contexts.meta.missionConfig.value;
        Finish(mission, end.IsVictory, end.Contexts.gameState.statistics.Value?.ToJson(writePower: true),
            end.Store, error => error.m_ServerErrorCode == ErrorCode.ArenaFightTooLate && end.TimeOut());
    }

    public static void Begin(PvPMissionConfig mission, JsonObject unitsCheck, Action<PvPMissionConfig> started, OnError failed)
    {
        string? id = mission.PvpBattleType == PvpBattleType.Revenge ? mission.RevengeBattleId : (mission.OpponentInfo as PvpOpponentInfo)?.OpponentID;
        GameRequest.StartPvpBattle(mission.PvpBattleType, id ?? "", unitsCheck, reply =>
        {
            PlayerProfile.Instance.SpendPvpTicket();
            QuestsManager.Instance.Count(Deed.ArenaEntered);
            mission.BattleId = reply.Get<string>("battle_id");
            started(mission);
        }, failed);
    }

    public static void Finish(PvPMissionConfig mission, bool isVictory, JsonObject? details, Action<JsonObject> ended, OnError failed) =>
        GameRequest.EndPvpBattle(mission.BattleId ?? "", isVictory, details, reply =>
        {
            PlayerProfile player = PlayerProfile.Instance;
            if (isVictory) QuestsManager.Instance.Count(Deed.ArenaWon);
            player.SetPvpRankAmount(reply.GetInt("pvp_rank"));
            if (reply.ContainsKey("materials"))
                reply.ReadEach("materials", json => player.Inventory.AddMaterial(json.Get<string>("id"), json.GetInt("amount", 0)));
            ended(reply);
        }, failed);

    /// <summary>Refusals that are expected at the start of a fight and at the check before it. Both show the same notice.</summary>
    public static bool IsRefused(PvpBattleType type, Error error) => PvpManager.IsClosed(error)
        || (type == PvpBattleType.Revenge ? s_NoRevenge.Contains(error.m_ServerErrorCode) : error.m_ServerErrorCode == ErrorCode.NoSuchOpponent);
}
