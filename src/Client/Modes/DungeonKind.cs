using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Fights in a dungeon: each costs an attempt at the start, and gives a reward for the finished stages at the end.</summary>
public sealed class DungeonKind : BattleKind
{
    static readonly int[] s_Unavailable = [ErrorCode.DungeonClosed, ErrorCode.DungeonLevelClosed, ErrorCode.NoDungeonAttempt, .. ErrorCode.NoDungeon];

    static DungeonsManager Dungeons => DungeonsManager.Instance;

    /// <summary>The reward of the last fight, for the screens that show it; null when no stage was finished.</summary>
    public static PaymentResult? LastReward { get; private set; }

    /// <summary>A fight that was interrupted before its second stage begins anew; its attempt was spent already.</summary>
    public override void Start(BattleStart start)
    {
        DungeonMissionConfig mission = (DungeonMissionConfig)start.Contexts.meta.missionConfig.value;
        if (mission.IsInterrupted) start.Load();
        else Begin(mission.Data, start.UnitsCheck, start.Load,
            error => s_Unavailable.Contains(error.m_ServerErrorCode) && start.Refuse(Localization.Get("mission_unavailable")));
    }

    public override void End(BattleEnd end)
    {
        DungeonMissionConfig mission = (DungeonMissionConfig)end.Contexts.meta.missionConfig.value;
        Finish(mission.Data, end.IsVictory ? end.MaxStages : end.Stage - 1, end.IsVictory, end.Store);
    }

    public static void Begin(DungeonMissionData level, JsonObject unitsCheck, Action started, OnError failed) =>
        GameRequest.StartEndlessDungeon(level.DungeonId!, level.Id, unitsCheck, reply =>
        {
            Dungeons.SpendAttempt();
            QuestsManager.Instance.Count(Deed.DungeonEntered);
            Dungeons.m_ActiveBattleToken = reply.Get<string>("token") ?? "";
            started();
        }, failed);

    /// <param name="stages">how many stages were finished</param>
    public static void Finish(DungeonMissionData level, int stages, bool isVictory, Action<JsonObject> ended) =>
        GameRequest.StopEndlessDungeon(Dungeons.m_ActiveBattleToken, stages, noReward: false, floorDone: isVictory, reply =>
        {
            DungeonsManager.DeleteDungeonMissionSave(level.Id);
            Dungeons.m_ActiveBattleToken = "";
            PaymentResult? reward = reply.Get<JsonObject>("reward") is { } told ? Helper.ParsePaymentResponse(told) : null;
            if (reward is not null) Helper.AddPaymentResultToProfile(reward);
            LastReward = stages > 0 ? reward : null;
            if (isVictory)
            {
                Dungeons.GetDungeonById(level.DungeonId)?.UpdateMaxCompletedLevel(level.LevelNumber);
                QuestsManager.Instance.Count(Deed.DungeonLevelWon(level.LevelNumber));
            }
            ended(reply);
        });

    /// <summary>The player doesn't want to resume an interrupted fight: it brings nothing.</summary>
    /// <param name="stages">how many stages were finished before</param>
    public static void GiveUp(string token, string levelId, int stages, Action done)
    {
        GameRequest.StopEndlessDungeon(token, stages, noReward: true, floorDone: false, _ => done());
        DungeonsManager.DeleteDungeonMissionSave(levelId);
    }
}
