using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Marks without a stored list: they are computed from the player's state, the clock and this device's preferences.</summary>
public sealed partial class UINotificationsManager
{
    public static event Action? OnDungeonsWasShown;
    public static event Action? OnTowerWasShown;
    public static event Action? OnNewHeroCanRankUp;
    public static event Action? OnReferralNotificationUpdated;

    /// <summary>Until then the player has seen the dungeons.</summary>
    DateTime m_DungeonsShownUntil;

    /// <summary>Until then the player has seen the Tower.</summary>
    DateTime m_TowerShownUntil;

    bool m_HasReferralReward;

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Whether a dungeon can be entered, and whether the Arena pauses between two seasons.</summary>
    public static Func<bool> CanEnterAnyDungeon { get; set; } =
        static () => DungeonsManager.Instance is { IsInited: true } dungeons && dungeons.CanEnterAnyDungeon();
    public static Func<bool> IsPvpSeasonTimeout { get; set; } = static () => PvpManager.Instance.IsPvpSeasonTimeout();

    /// <summary>
    /// The defence has room for another hero. If the player has never arranged one, the usual squad defends, and there is nothing to do while it is full.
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

    /// <summary>The Tower's energy is full, so more would be lost. Without this mark, players found the Tower only by chance.</summary>
    public bool HasTowerNotification() => Player.Level >= GameData.Instance.Tower.AvailableFromLevel && ServerTime.UtcNow >= m_TowerShownUntil
        && Player.Tower.IsMaxTowerEnergy() && Player.Tower.MaximumCompletedTowerOrder < TowerStagesDataStorage.Instance.MaxStageOrder;

    public void MarkTowerShown()
    {
        m_TowerShownUntil = ServerTime.UtcNow.Date.AddDays(1);
        OnTowerWasShown.RaiseSafely();
    }

    /// <summary>
    /// New chests have appeared on the map since the player last opened it. Everybody who has a map can collect them, with or without a guild. The player may
    /// have collected them on another device, so the server's list decides.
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

    /// <summary>Once a day, a player who opens the page of invitations is told what an invitation brings.</summary>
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

    /// <summary>The player has never looked, or the timer has run out since the last look.</summary>
    static bool HasComeRound(PlayerPrefKey looked, string timerId) =>
        !LocalPlayerPrefs.HasPref(looked) || Helper.ParseGameTimer(timerId, LocalPlayerPrefs.GetTimeUtc(looked, PlayerProfile.Never)) <= ServerTime.UtcNow;

    static void Remember(PlayerPrefKey looked) => LocalPlayerPrefs.SetTimeUtc(looked, ServerTime.UtcNow);
}
