using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>A party that somebody's scouts have found. It is worn down in several fights, alone or with the guild.</summary>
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

    /// <summary>The server's name for this find.</summary>
    public string? m_Id { get; }

    public ScoutMissionData? m_MissionData { get; }
    public string? m_SpawnId { get; }

    /// <summary>When it leaves the map.</summary>
    public DateTime MissionTimeout { get; }

    /// <summary>The tries that whoever found it has left.</summary>
    public int Attempts { get; private set; }

    /// <summary>What is beaten of it, from 0 to 100.</summary>
    public float Damage { get; private set; }

    /// <summary>The guild knows of it.</summary>
    public bool IsShared { get; private set; }

    /// <summary>Somebody else of the guild, for whose end everybody waits.</summary>
    public string? Fighter { get; private set; }

    public MissionHp MissionHp { get; } = new();

    /// <summary>Another one than before: the enemies are not as they were. None while nobody has touched them.</summary>
    public string? SquadsHash { get; private set; }

    /// <summary>The server's name for the fight that is being fought.</summary>
    public string? Token { get; private set; }

    ScoutMissionData? IScoutMission.MissionData => m_MissionData;

    static ScoutData Rules => GameData.Instance.Scout;

    public bool IsActive() => ServerTime.UtcNow < MissionTimeout;
    public bool IsFinished() => Damage >= Everything;
    public bool IsAvailable() => IsActive() && !IsFinished();
    public TimeSpan GetTimeToMissionEnd() => MissionTimeout - ServerTime.UtcNow;

    /// <summary>How often the player may still fight here without paying: his own find has its tries, and his help for others those of the day.</summary>
    public int FreeAttemptsAs(ScoutMissionMode mode) =>
        mode == ScoutMissionMode.Mission ? GetScoutFreeAttemptsLeft() : PlayerProfile.Instance.GetScoutHelpAttemptsLeft();

    /// <summary>Crystals for the next fight as it is now. A new day may make it free, so nobody keeps it.</summary>
    public int PriceAs(ScoutMissionMode mode) =>
        FreeAttemptsAs(mode) > 0 ? 0 : mode == ScoutMissionMode.Mission ? GetScoutAttemptPrice() : PlayerProfile.Instance.GetScoutHelpPrice();

    public int GetScoutFreeAttemptsLeft() => Math.Max(0, Rules.FreeAttemtsPerMission - Attempts);

    /// <summary>Crystals for the next fight of its finder, when the free ones are used up.</summary>
    public int GetScoutAttemptPrice() => Rules.GetAttemptPrice(Attempts - Rules.FreeAttemtsPerMission);

    public void SetToken(string? token) => Token = token;
    public void HearFighter(JsonObject reply) => Fighter = reply.Get<string>("fighter");
    public void IncrementAttempts() => Attempts++;
    public void Share() => IsShared = true;
    public void SetCompleted() => Damage = Everything;

    /// <param name="squads">none or nothing readable: nobody has hurt them</param>
    /// <param name="damage">none: as much as the squads say</param>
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

/// <summary>A find of somebody else in the guild, who asks for help.</summary>
public sealed class ScoutSharedInfo(JsonObject told)
{
    public ScoutMissionInfo MissionInfo { get; } = new(told);
    public string PlayerName { get; } = told.Get<string>("owner_name") ?? "";
    public string? m_PlayerAvatarId { get; } = told.Get<string>("owner_avatar_skin_id") is { Length: > 0 } skin ? skin : told.Get<string>("owner_avatar");
    public int PlayerLevel { get; } = told.GetInt("owner_level", 0);
    public int m_PlayerPvpRank { get; } = told.GetInt("rating");
}
