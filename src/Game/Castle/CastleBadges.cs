using static Tyrmoria.Client.ScreenMarks;

namespace Tyrmoria.Game;

/// <summary>Defines when a button or a building of the castle shows its red dot.</summary>
static class CastleBadges
{
    /// <summary>The screens that the battle menu leads to. A screen that doesn't exist yet doesn't count: the player could never clear its dot.</summary>
    static readonly string[] s_BattleWays = ["Campaign", "Map", "Arena", "EndlessDungeonsList", "Tower"];

    static UINotificationsManager News => UINotificationsManager.Instance;
    static PlayerProfile Player => PlayerProfile.Instance;

    public static void Register()
    {
        Badges.Register("Account", static () => News.HasNewAvatarsNotification(),
            static update => UINotificationsAvatars.OnAvatarNotificationUpdated += update);
        Badges.Register("HeroesCollection", static () => News.HasNewHeroesNotifications() || SquadNeeds.HasAny(),
            static update => UINotificationsHeroes.OnHeroesNotificationUpdated += update, static update => GameUpdater.OnUnitsRedPointUpdate += update,
            static update => UINotificationsEquipment.OnEquipmentNotificationUpdated += update);
        Badges.Register("Inventory", static () => News.HasNewSoulsNotification(),
            static update => UINotificationsSouls.OnSoulsNotificationUpdated += update,
            static update => GameUpdater.OnUnitsRedPointUpdate += update, static update => PlayerProfile.OnHeroesCollectionChanged += update);
        Badges.Register("GameProgress", static () => Player.HasUnclaimedGameProgressReward(),
            static update => BaseBuilding.OnBuildingRepaired += update,
            static update => PlayerProfile.OnMissionCompleted += _ => update(), static update => Milestones.OnRewardClaimed += update);
        Badges.Register("Quests", static () => QuestsManager.Instance.IsRewardWaiting(), static update => QuestsManager.OnQuestRewardNotification += update);
        Locks.Register("Quests", static () => !QuestsManager.Instance.IsQuestsAvailable());
        Badges.Register(GameNavigator.Shop, static () => Player.IsFreeDailyDealAvailable() || AdsManager.Instance.IsChestAdAvailable(),
            static update => PlayerProfile.OnDailyDealUpdated += update, static update => AdsManager.OnAdWatched += update);
        Badges.Register("Campaign", static () => News.HasGrindNotification(), static update => IdleGrindInfo.OnInfoUpdated += update);
        Badges.Register("Map", static () => News.HasMapNotification());
        Badges.Register("Arena", static () => News.HasArenaNotification(), static update => PlayerProfile.OnPvpTicketsAmountChanged += update);
        Badges.Register("Tower", static () => News.HasTowerNotification(), static update => UINotificationsManager.OnTowerWasShown += update,
            static update => TowerInfo.OnTowerEnergyAmountChanged += update);
        Badges.Register("BattleMenu", static () => s_BattleWays.Any(static way => Navigator.Current.CanOpen(way) && Badges.IsShown(way)),
            static update => Badges.OnChanged += screen => { if (s_BattleWays.Contains(screen)) update(); });
        // The badge also invites a player who has no guild yet.
        Badges.Register("GuildView", static () => Player.IsGuildAvailable() && (!Player.IsInGuild() || GuildEventsDialog.GetExpiredTimer() > TimeSpan.Zero),
            static update => PlayerProfile.OnGuildInfoChanged += update, static update => WorldBossesManager.OnMissionUpdated += _ => update(),
            static update => ScoutManager.OnSharedMissionsUpdated += update);
        Badges.Register("Mail", static () => MailManager.Instance.HasUnreadMessages(), static update => MailManager.OnMailUnreadCounterUpdated += update);
        Badges.Register("ChatHttp", static () => ChatHttpManager.Instance.HasUnreadMessages(), static update => GameUpdater.OnChatReadStatusUpdated += update);
        Badges.Register("AcademyFuse",
            static () => News.HasHeroRankUpNotification() && Player.PlayerHeroes.Values.Any(HeroRanks.IsReady) || SquadNeeds.HasLesson(),
            static update => UINotificationsManager.OnNewHeroCanRankUp += update, static update => Inventory.OnInventoryChanged += update);
        Badges.Register("MageTower", static () => News.NeedShowSoulStoneNotification(), static update => Inventory.OnInventoryChanged += update);
        Badges.Register("EndlessDungeonsList", static () => News.NeedShowDungeonNotification(),
            static update => UINotificationsManager.OnDungeonsWasShown += update,
            static update => DungeonsManager.OnDungeonsInited += update, static update => DungeonsManager.OnAttemptsAmountChanged += update);
        Badges.Register("Expedition", static () => AdOffersManager.Instance.IsStepWaiting, static update => AdOfferInfo.OnRequestSave += update);
        Badges.Register("Events", static () => EventsManager.Instance.GetActiveEvent()?.NeedShowBuildingNotification() == true,
            static update => EventsManager.OnEventsUpdated += _ => update(),
            static update => FieldOfDreamsEventInfo.OnHammersAmountChanged += update,
            static update => FieldOfDreamsEventInfo.OnQuestUpdated += update, static update => Inventory.OnInventoryChanged += update);
        Highlights.Register("EndlessDungeonsList", static () => DungeonsManager.Instance is { IsInited: true } dungeons && dungeons.GetAvailableAttempts() > 0,
            static update => DungeonsManager.OnDungeonsInited += update, static update => DungeonsManager.OnAttemptsAmountChanged += update);
        Highlights.Register(GameNavigator.Market, static () => MarketManager.Instance.GetTimeToRefresh(MarketViewMode.Default) <= TimeSpan.Zero,
            static update => MarketManager.OnAssortmentUpdated += update);
    }
}
