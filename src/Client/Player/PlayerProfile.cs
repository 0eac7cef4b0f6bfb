namespace Tyrmoria.Client;

/// <summary>
/// The player's account as the client knows it: read once at each start, then kept current by what the player does and by
/// what replies tell. Screens read it and listen to its events; none of them reads a profile reply.
/// </summary>
public sealed partial class PlayerProfile : GameManagerSingleton<PlayerProfile>, IGameManager, IPlayerAccount, ICampaignProgress
{
    /// <summary>Stands for the time of something that has never happened.</summary>
    internal static readonly DateTime Never = DateTime.SpecifyKind(DateTime.MinValue, DateTimeKind.Utc);

    /// <summary>The profile was read.</summary>
    public bool IsInited { get; private set; }

    public DateTime RegistrationDate { get; private set; }
    public string? ProfileId { get; private set; }

    /// <summary>The number that the player gives to the support.</summary>
    public string? PlayerId { get; private set; }

    public Inventory Inventory { get; private set; } = null!;
    public BaseInfo Base { get; private set; } = null!;
    public MineInfo MineInfo { get; private set; } = null!;
    public TowerInfo Tower { get; } = new();
    public IdleGrindInfo IdleGrindInfo { get; private set; } = new();

    public GameAttemptsInfo SiegeAttemptsCounter { get; private set; } = null!;
    public DateTime FreeSoulResetTime { get; private set; }
    public bool IsHuaweiRewardClaimed { get; set; }

    /// <summary>Health bars over the fighters, chosen for this run only.</summary>
    public bool m_ShowHpBar { get; set; }

    /// <summary>The doubled speed of the player's own fights, kept for the next start.</summary>
    public bool m_IsBattleSpeedUpped
    {
        get => LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.fast_battle);
        set => LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.fast_battle, value);
    }

    /// <summary>The speed of fights that the player can only watch. It is a setting of its own, so that the player's own fights keep their speed.</summary>
    public bool IsWatchingSpeedUpped
    {
        get => LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.fast_watching);
        set => LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.fast_watching, value);
    }

    public bool m_IsAutoBattleOn
    {
        get => LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.auto_battle);
        set => LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.auto_battle, value);
    }

    /// <summary>The castle has counted this login.</summary>
    public bool HasLoggedIn { get; private set; }

    /// <summary>Only sets the mark: in spite of its name nothing is sent.</summary>
    public void SendLoginAnalytics() => HasLoggedIn = true;

    /// <summary>A blocked player gets only the number that the support asks for.</summary>
    public void InitBlocked(string supportId)
    {
        RequestsManager.Player = this;
        PlayerId = supportId;
    }

    public void Reset()
    {
        IsInited = HasLoggedIn = IsHuaweiRewardClaimed = WasLevelUpped = false;
        PlayerId = ProfileId = GuildId = GuildName = GuildAvatarId = null;
        GuildRole = GuildRole.None;
        MaxPvpLeague = 0;
        IdleGrindInfo = new();
        m_Missions.Clear();
        Array.Clear(m_LastCompletedMissions);
        PlayerHeroes.Clear();
        UnitsEverOpened.Clear();
        m_DealsList.Clear();
        Array.Clear(m_DealsCycles);
        MapRewardsSpawnIds.Clear();
        m_NextMapRewardsResetTime = LastPostedHeroesPowerTime = Never;
        m_LastPostedHeroesPower = 0;
        Tower.Reset();
    }
}
