using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Marks that nobody keeps a list of: they follow from the player, the clock and what this device remembers.</summary>
public sealed partial class UINotificationsManager
{
    public static event Action? OnDungeonsWasShown;
    public static event Action? OnTowerWasShown;
    public static event Action? OnNewHeroCanRankUp;
    public static event Action? OnReferralNotificationUpdated;

    /// <summary>The player has looked at the dungeons of this day.</summary>
    DateTime m_DungeonsShownUntil;

    /// <summary>He has looked at the Tower today.</summary>
    DateTime m_TowerShownUntil;

    bool m_HasReferralReward;

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Whether a dungeon can be entered, and whether the arena pauses between two seasons: their managers tell it.</summary>
    public static Func<bool> CanEnterAnyDungeon { get; set; } =
        static () => DungeonsManager.Instance is { IsInited: true } dungeons && dungeons.CanEnterAnyDungeon();
    public static Func<bool> IsPvpSeasonTimeout { get; set; } = static () => PvpManager.Instance.IsPvpSeasonTimeout();

    /// <summary>
    /// Somebody at home could defend as well. Who has never arranged anything is defended by the squad that he plays with, and has nothing to do there while
    /// it is full.
    /// </summary>
    public bool HasDefenseTacticsNotification() => Player.IsPvPAvailable() && !LocalPlayerPrefs.HasGlobalPref(GlobalPlayerPrefKey.tactics_notification)
        && Player.Defenders?.CountUnits() < Math.Min(SpawnSectorLogic.ArmySize, Player.PlayerHeroes.Count);

    public bool HasHeroRankUpNotification() => LocalPlayerPrefs.GetBool(PlayerPrefKey.hero_rank_up_notification);
    public void NotifyNewHeroCanRankUp() => SetHeroCanRankUp(true);
    public void MarkHeroCanRankUpShown() => SetHeroCanRankUp(false);

    static void SetHeroCanRankUp(bool canRankUp)
    {
        LocalPlayerPrefs.SetBool(PlayerPrefKey.hero_rank_up_notification, canRankUp);
        OnNewHeroCanRankUp.RaiseSafely();
    }

    public bool HasGrindNotification() => Player.IdleGrindInfo.CanCollectMaxRewards();

    public bool NeedShowDungeonNotification() => ServerTime.UtcNow >= m_DungeonsShownUntil && CanEnterAnyDungeon();

    public void MarkDungeonsShown()
    {
        m_DungeonsShownUntil = DungeonsManager.Instance.NextRefreshTime;
        OnDungeonsWasShown.RaiseSafely();
    }

    /// <summary>Nothing more is added to full energy. A player of the fifth week had found it by chance in his last minute.</summary>
    public bool HasTowerNotification() => Player.Level >= GameData.Instance.Tower.AvailableFromLevel && ServerTime.UtcNow >= m_TowerShownUntil
        && Player.Tower.IsMaxTowerEnergy() && Player.Tower.MaximumCompletedTowerOrder < TowerStagesDataStorage.Instance.MaxStageOrder;

    public void MarkTowerShown()
    {
        m_TowerShownUntil = ServerTime.UtcNow.Date.AddDays(1);
        OnTowerWasShown.RaiseSafely();
    }

    /// <summary>
    /// New chests lie on the map since the player opened it last. They are for everybody who has a map, with a guild or without. This device may not know
    /// that he has collected them, so those count that the server has told of.
    /// </summary>
    public bool HasMapNotification() => Player.IsMissionCompleted(Constants.MapLockMissionId, MissionDifficulty.Normal)
        && HasComeRound(PlayerPrefKey.map_notification, GameData.Instance.Global.MapRewardsRefreshTimerId!)
        && (Player.NeedRefreshMapRewards() || Player.MapRewardsSpawnIds.Count > 0);

    public void MarkMapShown() => Remember(PlayerPrefKey.map_notification);

    public bool HasArenaNotification() =>
        Player.IsPvPAvailable() && !IsPvpSeasonTimeout() && !Player.IsQualified() && Player.GetPvpTicketsAmount() > 0;

    public bool NeedShowSoulStoneNotification()
    {
        foreach (MaterialData stone in MaterialsDataStorage.Instance.m_SoulStones)
            if (Player.Inventory.GetMaterialsAmount(stone.Id) > 0) return true;
        return false;
    }

    public bool NeedShowReferralRewardNotification() => LocalGameState.ServerConfig?.IsReferralsEnabled() == true
        && (m_HasReferralReward || HasComeRound(PlayerPrefKey.referrals_check_last_time, GameData.Instance.Global.QuestsDailyResetTimerId));

    /// <summary>Once a day, whoever looks after his invitations is told what they bring.</summary>
    public static bool TakeReferralsPromo()
    {
        if (!HasComeRound(PlayerPrefKey.referrals_promo_last_time, GameData.Instance.Global.QuestsDailyResetTimerId)) return false;
        Remember(PlayerPrefKey.referrals_promo_last_time);
        return true;
    }

    public void UpdateReferralRewardExistNotification(bool hasReward)
    {
        m_HasReferralReward = hasReward;
        OnReferralNotificationUpdated.RaiseSafely();
    }

    public void UpdateReferralRewardCheckTime()
    {
        Remember(PlayerPrefKey.referrals_check_last_time);
        OnReferralNotificationUpdated.RaiseSafely();
    }

    /// <summary>The timer has come round since the player looked last; whoever never looked has something to see.</summary>
    static bool HasComeRound(PlayerPrefKey looked, string timerId) =>
        !LocalPlayerPrefs.HasPref(looked) || Helper.ParseGameTimer(timerId, LocalPlayerPrefs.GetTimeUtc(looked, PlayerProfile.Never)) <= ServerTime.UtcNow;

    static void Remember(PlayerPrefKey looked) => LocalPlayerPrefs.SetTimeUtc(looked, ServerTime.UtcNow);
}
