using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Fights against the great bosses. A boss keeps its wounds for the next player who fights it.</summary>
public sealed class WorldBossKind : BattleKind
{
    static readonly int[] s_Unavailable = [ErrorCode.BossGone, ErrorCode.BossBeaten];

    /// <summary>The start, or the check before it, was refused because the boss is gone.</summary>
    public static bool IsGone(Error error) => s_Unavailable.Contains(error.m_ServerErrorCode);

    /// <summary>The power of the enemies at the boss's level. Wounds don't count: a wounded enemy hits as hard as ever.</summary>
    public override double? GetEnemyPower(IMissionConfig mission) =>
        mission is WorldBossMissionConfig { Info: WorldBossMissionInfo { Data: { } data } info }
            ? data.Squads.LastOrDefault()?.Sum(squad => squad.GetSquadPowerWithBonusLevel(info.GetBossBonuslevel())) : null;

    public override void Start(BattleStart start)
    {
        WorldBossMissionConfig mission = (WorldBossMissionConfig)start.Contexts.meta.missionConfig.value;
        WorldBossMissionInfo info = (WorldBossMissionInfo)mission.Info;
        (string? hash, int level) = (info.Hash, info.CurrentBossLevel);
        // A new day may have begun while the army was arranged.
        Begin(info, Math.Min(mission.StartPrice, info.GetPrice()), start.UnitsCheck, () =>
        {
            // Another player has beaten or hurt the enemies while the army was arranged.
            if (level != info.CurrentBossLevel)
            {
                BattleStartHelper.CallOthers(start.Contexts);
                Navigator.Current.Toast(Localization.Format("world_boss_fell_before", Localization.Get(info.Data?.Name ?? ""), level, info.CurrentBossLevel));
            }
            else if (hash != info.Hash)
                BattleStartHelper.UpdateEnemiesFromSquadsHp(start.Contexts, mission.GetEnemySquadsHp(start.Contexts.gameState.stage.Current) ?? []);
            start.Load();
        }, error => error.m_ServerErrorCode switch
        {
            ErrorCode.BossWithoutGuild => start.LeaveGuild(),
            // Only older servers let friends wait for each other.
            ErrorCode.BossTaken => start.AskToWait(Localization.Get("world_boss_mission_token_taken")),
            _ => IsGone(error) && start.Refuse(Localization.Get("mission_unavailable")),
        });
    }

    public override void End(BattleEnd end)
    {
        WorldBossMissionInfo info = (WorldBossMissionInfo)((WorldBossMissionConfig)end.Contexts.meta.missionConfig.value).Info;
        Finish(info, end.IsVictory, end.Store, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.BossFightTooLate) return false;
            end.TakeBack(error);
            // The boss is as other players have left it, not as this fight has.
            WorldBossesManager.Instance.ForgetTimes();
            return end.TimeOut();
        });
    }

    /// <param name="price">crystals; taken when the fight begins</param>
    public static void Begin(WorldBossMissionInfo info, int price, JsonObject unitsCheck, Action started, OnError failed) =>
        GameRequest.WorldBossMissionStart(info.Id!, unitsCheck, reply =>
        {
            if (price > 0) PlayerProfile.Instance.TrySpendGems(price);
            info.SetToken(reply.Get<string>("token"));
            info.IncrementAttempts();
            info.UpdateInfo(reply.Needed("world_boss"));
            QuestsManager.Instance.Count(Deed.BossAttacked);
            info.Start();
            started();
        }, failed);

    /// <summary>What the last fight has brought; null when the server hasn't told.</summary>
    public static BossGain? LastGain { get; private set; }

    /// <summary><paramref name="info"/> contains the enemies as the fight has left them.</summary>
    public static void Finish(WorldBossMissionInfo info, bool isVictory, Action<JsonObject> ended, OnError failed) =>
        GameRequest.WorldBossMissionEnd(info.Id!, info.Token ?? "", info.MissionHp, isVictory, reply =>
        {
            LastGain = BossGain.Read(reply);
            if (isVictory || LastGain?.Blow is { } blow && (blow.HasFelled || blow.Level != info.CurrentBossLevel)) WorldBossesManager.Instance.ForgetTimes();
            ended(reply);
        }, failed);
}

/// <summary>What a fight against a great boss brings.</summary>
/// <param name="Guild">given at once, for the whole guild</param>
/// <param name="EachFall">given by letter as soon as the boss falls, to everybody who has fought</param>
/// <param name="Chest">comes with the first of these letters only</param>
/// <param name="Falls">how often the boss has fallen during this visit</param>
public sealed record BossGain(List<(MaterialData Material, int Amount)> Guild,
    List<(MaterialData Material, int Amount)> EachFall, LootboxData? Chest, int Falls)
{
    /// <summary>Null from servers that let only one player fight at a time: there the fight itself has shown the damage.</summary>
    public BossBlow? Blow { get; init; }

    /// <summary>The number of falls for which a letter has come with this fight.</summary>
    public int Paid { get; init; }

    public static BossGain? Read(JsonObject reply) => !reply.ContainsKey("guild") ? null
        : new(MaterialAmounts.Read(reply, "guild"), MaterialAmounts.Read(reply, "each_fall"),
            LootboxesDataStorage.Instance.GetById(reply.Get<string>("chest")), reply.GetInt("falls", 0))
        {
            Paid = reply.GetInt("paid", 0), Blow = reply["blow"] is not JsonObject blow ? null
                : new(blow.GetInt("stage"), blow.GetBool("felled", false), blow.GetFloat("progress", 0), blow.GetFloat("damage", 0))
        };
}

/// <summary>What a fight has done to the boss, whose state other players may have changed meanwhile.</summary>
/// <param name="Level">the level at which the fight counts: friends may have beaten the one at which it began</param>
/// <param name="HasFelled">the fight has beaten that level</param>
/// <param name="Progress">what the guild has taken from the boss by now, in percent</param>
/// <param name="Damage">in percent of that level</param>
public sealed record BossBlow(int Level, bool HasFelled, float Progress, float Damage);
