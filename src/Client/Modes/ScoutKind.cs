using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Fights against enemies whom scouts have found. The enemies keep their wounds for the next player who fights them.</summary>
public sealed class ScoutKind : BattleKind
{
    static readonly int[] s_Unavailable = [ErrorCode.FindGone, ErrorCode.FindTooOld];

    /// <summary>The start, or the check before it, was refused because the enemies have left.</summary>
    public static bool IsGone(Error error) => s_Unavailable.Contains(error.m_ServerErrorCode);

    /// <summary>The reward of the last fight, for the screens that show it.</summary>
    public static PaymentResult? LastReward { get; private set; }

    public override double? GetEnemyPower(IMissionConfig mission) =>
        ((ScoutMissionConfig)mission).GetEnemySquadsHp(mission.MaxStages())?.Sum(static squad => squad.GetSquadPower());

    public override void Start(BattleStart start)
    {
        ScoutMissionConfig mission = (ScoutMissionConfig)start.Contexts.meta.missionConfig.value;
        ScoutMissionInfo info = (ScoutMissionInfo)mission.Info;
        (string? hash, int stage) = (info.SquadsHash, info.MissionHp.CurrentStageIndex);
        Begin(info, mission.MissionMode, mission.StartPrice, start.UnitsCheck, () =>
        {
            // Another player has fought them while the army was arranged.
            if (stage != info.MissionHp.CurrentStageIndex) BattleStartHelper.ScoutMoveToNextStage(start.Contexts, mission);
            else if (hash != info.SquadsHash)
                BattleStartHelper.UpdateEnemiesFromSquadsHp(start.Contexts, mission.GetEnemySquadsHp(start.Contexts.gameState.stage.Current) ?? []);
            start.Load();
        }, error => IsRefused(start, info, error));
    }

    static bool IsRefused(BattleStart start, ScoutMissionInfo info, Error error)
    {
        if (error.m_ServerErrorCode == ErrorCode.FindBeaten) info.SetCompleted();
        return error.m_ServerErrorCode switch
        {
            ErrorCode.ScoutWithoutGuild => start.LeaveGuild(),
            ErrorCode.FindBeaten => start.Refuse(Localization.Get("scout_mission_completed")),
            ErrorCode.FindTaken => start.AskToWait(Localization.Get("scout_mission_token_taken")),
            _ => IsGone(error) && start.Refuse(Localization.Get("mission_unavailable")),
        };
    }

    public override void End(BattleEnd end)
    {
        ScoutMissionConfig mission = (ScoutMissionConfig)end.Contexts.meta.missionConfig.value;
        Finish((ScoutMissionInfo)mission.Info, end.IsVictory, end.Stage, end.Store, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.FindFightTooLate) return false;
            end.TakeBack(error);
            if (mission.MissionMode == ScoutMissionMode.SharedMission) PlayerProfile.Instance.TakeBackScoutHelpAttempt();
            // The enemies are as other players have left them, not as this fight has.
            ScoutManager.Instance.ForgetTimes();
            return end.TimeOut();
        });
    }

    /// <param name="price">crystals; taken when the fight begins</param>
    public static void Begin(ScoutMissionInfo info, ScoutMissionMode mode, int price, JsonObject unitsCheck, Action started, OnError failed) =>
        GameRequest.ScoutMissionStart(info.m_Id!, unitsCheck, reply =>
        {
            info.SetToken(reply.Get<string>("token"));
            info.UpdateMissionHp(reply["squads"] as JsonObject);
            // A new day may have begun while the army was arranged, or while the request was under way.
            price = Math.Min(price, info.PriceAs(mode));
            if (price > 0) PlayerProfile.Instance.TrySpendGems(price);
            QuestsManager.Instance.Count(Deed.ScoutStarted);
            if (mode == ScoutMissionMode.SharedMission) QuestsManager.Instance.Count(Deed.ScoutHelped);
            if (mode == ScoutMissionMode.Mission) info.IncrementAttempts();
            else
            {
                PlayerProfile.Instance.IncrementScoutHelpAttempts();
                ScoutManager.TellSharedChanged();
            }
            info.Start();
            started();
        }, failed);

    /// <summary><paramref name="info"/> contains the enemies as the fight has left them.</summary>
    public static void Finish(ScoutMissionInfo info, bool isVictory, int stage, Action<JsonObject> ended, OnError failed)
    {
        LastReward = null;
        GameRequest.ScoutMissionEnd(info.m_Id!, info.Token ?? "", info.MissionHp, isVictory, stage, reply =>
        {
            if (reply.Get<JsonObject>("reward") is { } told)
            {
                LastReward = Helper.ParsePaymentResponse(told);
                Helper.AddPaymentResultToProfile(LastReward);
            }
            if (isVictory) QuestsManager.Instance.Count(Deed.ScoutMissionWon);
            ScoutManager.TellSharedChanged();
            ended(reply);
        }, failed);
    }
}
