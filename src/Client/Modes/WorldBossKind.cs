using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Fights against the great bosses. What is left of them stays as it is for the next one who comes.</summary>
public sealed class WorldBossKind : BattleKind
{
    static readonly int[] s_Unavailable = [ErrorCode.BossGone, ErrorCode.BossBeaten];

    /// <summary>What the start and the check before it are refused for when the boss is gone.</summary>
    public static bool IsGone(Error error) => s_Unavailable.Contains(error.m_ServerErrorCode);

    /// <summary>As strong as they are at the boss's level: whoever is hurt hits as hard as ever.</summary>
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
            // Somebody has beaten or hurt them while the army was arranged.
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
            // It stands as others have left it, and not as this fight has.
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

    /// <summary>What the fight has brought; none when the server hasn't told.</summary>
    public static BossGain? LastGain { get; private set; }

    /// <summary>The enemies are known as the fight has left them.</summary>
    public static void Finish(WorldBossMissionInfo info, bool isVictory, Action<JsonObject> ended, OnError failed) =>
        GameRequest.WorldBossMissionEnd(info.Id!, info.Token ?? "", info.MissionHp, isVictory, reply =>
        {
            LastGain = BossGain.Read(reply);
            if (isVictory || LastGain?.Blow is { } blow && (blow.HasFelled || blow.Level != info.CurrentBossLevel)) WorldBossesManager.Instance.ForgetTimes();
            ended(reply);
        }, failed);
}

/// <summary>What a fight against a great boss is good for.</summary>
/// <param name="Guild">brought at once, for all of the guild</param>
/// <param name="EachFall">by letter, as soon as the boss falls, to everybody who has fought</param>
/// <param name="Chest">lies in the first of these letters, and in none after it</param>
/// <param name="Falls">of this visit so far</param>
public sealed record BossGain(List<(MaterialData Material, int Amount)> Guild,
    List<(MaterialData Material, int Amount)> EachFall, LootboxData? Chest, int Falls)
{
    /// <summary>None from servers on which one fights at a time: there it is what the fight has shown.</summary>
    public BossBlow? Blow { get; init; }

    /// <summary>For so many falls a letter has come with this fight.</summary>
    public int Paid { get; init; }

    public static BossGain? Read(JsonObject reply) => !reply.ContainsKey("guild") ? null
        : new(MaterialAmounts.Read(reply, "guild"), MaterialAmounts.Read(reply, "each_fall"),
            LootboxesDataStorage.Instance.GetById(reply.Get<string>("chest")), reply.GetInt("falls", 0))
        {
            Paid = reply.GetInt("paid", 0), Blow = reply["blow"] is not JsonObject blow ? null
                : new(blow.GetInt("stage"), blow.GetBool("felled", false), blow.GetFloat("progress", 0), blow.GetFloat("damage", 0))
        };
}

/// <summary>What a fight has done to the boss as others had left it meanwhile.</summary>
/// <param name="Level">at which it counts: friends may have beaten the one that the fight was about</param>
/// <param name="HasFelled">that level</param>
/// <param name="Progress">in percent, as the boss stands now</param>
/// <param name="Damage">in percent of that level</param>
public sealed record BossBlow(int Level, bool HasFelled, float Progress, float Damage);
