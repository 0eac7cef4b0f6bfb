using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Enemies whom a player's scouts have found. They are beaten in several fights, alone or with the guild.</summary>
public sealed class ScoutMissionInfo : IScoutMission
{
    const float Everything = 100;

    public ScoutMissionInfo(JsonObject told)
    {
        m_Id = told.Get<string>("id");
        m_MissionData = ScoutMissionsDataStorage.Instance.GetById(told.Get<string>("reference_id"));
        m_SpawnId = told.Get<string>("spawn_id");
        MissionTimeout = Helper.ParseDateTime(told.Get<string>("mission_timeout")!);
        Attempts = told.GetInt("attempts", 0);
        IsShared = told.GetBool("shared", false);
        UpdateMissionHp(told["squads"] as JsonObject, told.GetFloat("damage"));
    }

    /// <summary>The server's id for this find.</summary>
    public string? m_Id { get; }

    public ScoutMissionData? m_MissionData { get; }
    public string? m_SpawnId { get; }

    /// <summary>When the enemies leave the map.</summary>
    public DateTime MissionTimeout { get; }

    /// <summary>How often the player who found them has fought them.</summary>
    public int Attempts { get; private set; }

    /// <summary>How much of them is beaten, from 0 to 100.</summary>
    public float Damage { get; private set; }

    /// <summary>The player has told the guild of this find.</summary>
    public bool IsShared { get; private set; }

    /// <summary>The member of the guild who is fighting them now; all others have to wait.</summary>
    public string? Fighter { get; private set; }

    public MissionHp MissionHp { get; } = new();

    /// <summary>A new value means that the enemies have changed. Null while nobody has hurt them.</summary>
    public string? SquadsHash { get; private set; }

    /// <summary>The server's token for the current fight.</summary>
    public string? Token { get; private set; }

    ScoutMissionData? IScoutMission.MissionData => m_MissionData;

    static ScoutData Rules => GameData.Instance.Scout;

    public bool IsActive() => ServerTime.UtcNow < MissionTimeout;
    public bool IsFinished() => Damage >= Everything;
    public bool IsAvailable() => IsActive() && !IsFinished();
    public TimeSpan GetTimeToMissionEnd() => MissionTimeout - ServerTime.UtcNow;

    /// <summary>
    /// How often the player may still fight here without paying. The player's own finds have tries of their own; help for others has a number of tries a day.
    /// </summary>
    public int FreeAttemptsAs(ScoutMissionMode mode) =>
        mode == ScoutMissionMode.Mission ? GetScoutFreeAttemptsLeft() : PlayerProfile.Instance.GetScoutHelpAttemptsLeft();

    /// <summary>Crystals for the next fight at this moment. Don't store the price: a new day may make the fight free.</summary>
    public int PriceAs(ScoutMissionMode mode) =>
        FreeAttemptsAs(mode) > 0 ? 0 : mode == ScoutMissionMode.Mission ? GetScoutAttemptPrice() : PlayerProfile.Instance.GetScoutHelpPrice();

    public int GetScoutFreeAttemptsLeft() => Math.Max(0, Rules.FreeAttemtsPerMission - Attempts);

    /// <summary>Crystals for the next fight of the player who found them, when the free fights are used up.</summary>
    public int GetScoutAttemptPrice() => Rules.GetAttemptPrice(Attempts - Rules.FreeAttemtsPerMission);

    public void SetToken(string? token) => Token = token;
    public void HearFighter(JsonObject reply) => Fighter = reply.Get<string>("fighter");
    public void IncrementAttempts() => Attempts++;
    public void Share() => IsShared = true;
    public void SetCompleted() => Damage = Everything;

    /// <param name="squads">null, or not readable, when nobody has hurt the enemies</param>
    /// <param name="damage">null to calculate it from the squads</param>
    public void UpdateMissionHp(JsonObject? squads, float? damage = null)
    {
        SquadsHash = squads is not null && MissionHp.Init(squads) ? Helper.CalculateMD5(squads.ToJsonString()) : null;
        if (SquadsHash is null && m_MissionData is not null) MissionHp.Init(m_MissionData);
        Damage = damage ?? MissionHp.GetMissionCompletionPercent();
    }

    public void Start() => MissionHp.Start();

    public void Finish(Contexts contexts)
    {
        MissionHp.Finish(contexts);
        Damage = MissionHp.GetMissionCompletionPercent();
    }
}

/// <summary>A find of another member of the guild, who asks for help.</summary>
public sealed class ScoutSharedInfo(JsonObject told)
{
    public ScoutMissionInfo MissionInfo { get; } = new(told);
    public string PlayerName { get; } = told.Get<string>("owner_name") ?? "";
    public string? m_PlayerAvatarId { get; } = told.Get<string>("owner_avatar_skin_id") is { Length: > 0 } skin ? skin : told.Get<string>("owner_avatar");
    public int PlayerLevel { get; } = told.GetInt("owner_level", 0);
    public int m_PlayerPvpRank { get; } = told.GetInt("rating");
}
