using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>A great boss that the player's guild wears down, fight by fight.</summary>
public sealed class WorldBossMissionInfo(JsonObject told) : IWorldBossMission
{
    /// <summary>The server's id for this visit of the boss.</summary>
    public string? Id { get; } = told.Get<string>("mission_id");

    public WorldBossMissionData? Data { get; } = WorldBossMissionsDataStorage.Instance.GetById(told.Get<string>("reference_id"));

    /// <summary>Each time the boss falls, it gets up again at a higher level.</summary>
    public int CurrentBossLevel { get; private set; } = told.GetInt("stage", 0);

    /// <summary>How often the player has fought this boss.</summary>
    public int Attempts { get; private set; } = told.GetInt("attempts", 0);

    /// <summary>What the guild has taken from the boss at this level, from 0 to 100.</summary>
    public float Progress { get; private set; } = told.GetFloat("progress", 0);

    public string? SpawnId { get; } = told.Get<string>("spawn_id");
    public DateTime MissionEndTime { get; } = Helper.ParseDateTime(told.Get<string>("mission_end")!);

    /// <summary>The server's token for the current fight.</summary>
    public string? Token { get; private set; }

    /// <summary>A new value means that the enemies have changed.</summary>
    public string? Hash { get; private set; }

    /// <summary>Other members of the guild who are fighting there now. Nobody has to wait for them.</summary>
    public IReadOnlyList<string> Fighters { get; private set; } = [];

    /// <summary>What the boss's next fall brings the player; null until the server has told.</summary>
    public BossGain? Gain { get; private set; }

    public MissionHp MissionHp { get; } = new();

    WorldBossMissionData? IWorldBossMission.MissionData => Data;

    static GuildData Rules => GameData.Instance.GuildData;

    public bool IsAvailable() => PlayerProfile.Instance.IsInGuild() && !string.IsNullOrEmpty(Id);
    public bool IsFinished() => MissionEndTime < ServerTime.UtcNow || Progress >= 100;

    public SectorData? GetSector() =>
        SectorsDataStorage.Instance.GetById(EpisodesDataStorage.Instance.GetById(SpawnsDataStorage.Instance.GetById(SpawnId)?.EpisodeId)?.SectorId);

    /// <summary>The index of the next fight's price in the list of prices; negative while fights are free.</summary>
    public int GetBuyStep() => Math.Min(Attempts - Rules.WorldBossFreeTries, Rules.WorldBossesAttemptsCosts.Length - 1);

    public int GetFreeAttemptsLeft() => Math.Max(0, Rules.WorldBossFreeTries - Attempts);

    /// <summary>Crystals for the next fight; 0 while fights are free.</summary>
    public int GetPrice() => Rules.GetWorldBossFightPrice(Attempts);

    public void SetToken(string? token) => Token = token;

    /// <summary>Takes over who else is fighting there, and what the fight brings.</summary>
    public void Hear(JsonObject reply)
    {
        Fighters = [.. (reply["fighters"] as JsonArray ?? []).Select(static name => name.AsText()).OfType<string>()];
        Gain = BossGain.Read(reply);
    }

    public void IncrementAttempts() => Attempts++;

    /// <summary>Takes over the present state of the boss. If the reply has no readable data about its health, nobody has hurt it.</summary>
    public void UpdateInfo(JsonObject info)
    {
        (CurrentBossLevel, Progress) = (info.GetInt("stage"), info.GetFloat("progress"));
        if ((info["data"] is not JsonObject data || !MissionHp.Init(data)) && Data is not null) MissionHp.Init(Data, GetBossBonuslevel());
        Hash = Helper.CalculateMD5(info.ToJsonString());
    }

    public int GetBossBonuslevel() => Data?.GetBossLevelBonus(CurrentBossLevel) ?? 0;

    public void Start() => MissionHp.Start();

    public void Finish(Contexts contexts)
    {
        MissionHp.Finish(contexts);
        Progress = MissionHp.GetMissionCompletionPercent();
    }
}
