using Tyrmoria.Client;
using Tyrmoria.Core;
using static Tyrmoria.Client.ScreenMarks;

namespace Tyrmoria.Game;

/// <summary>When a button or building of the castle wears its red dot. A feature with a manager of its own says so beside that.</summary>
static class CastleBadges
{
    static UINotificationsManager News => UINotificationsManager.Instance;
    static PlayerProfile Player => PlayerProfile.Instance;

    public static void Register()
    {
        Badges.Register("Account", static () => News.HasNewAvatarsNotification(), static update => UINotificationsAvatars.OnAvatarNotificationUpdated += update);
        Badges.Register("HeroesCollection", static () => News.HasNewHeroesNotifications(),
            static update => UINotificationsHeroes.OnHeroesNotificationUpdated += update, static update => GameUpdater.OnUnitsRedPointUpdate += update);
        Badges.Register("Inventory", static () => News.HasNewSoulsNotification(), static update => UINotificationsSouls.OnSoulsNotificationUpdated += update);
        Badges.Register("GameProgress", static () => Player.HasUnclaimedGameProgressReward(),
            static update => BaseBuilding.OnBuildingRepaired += update, static update => PlayerProfile.OnMissionCompleted += _ => update());
        Badges.Register("Quests", static () => QuestsManager.Instance.IsRewardWaiting(), static update => QuestsManager.OnQuestRewardNotification += update);
        Locks.Register("Quests", static () => !QuestsManager.Instance.IsQuestsAvailable());
        Badges.Register(GameNavigator.Shop, static () => Player.IsFreeDailyDealAvailable(), static update => PlayerProfile.OnDailyDealUpdated += update);
        Badges.Register("BattleMenu", static () => News.HasArenaNotification() || News.HasMapNotification() || News.HasGrindNotification() || News.NeedShowDungeonNotification(),
            static update => PlayerProfile.OnPvpTicketsAmountChanged += update, static update => UINotificationsManager.OnDungeonsWasShown += update, static update => IdleGrindInfo.OnInfoUpdated += update);
        Badges.Register("AcademyFuse", static () => News.HasHeroRankUpNotification(), static update => UINotificationsManager.OnNewHeroCanRankUp += update);
        Badges.Register("MageTower", static () => News.NeedShowSoulStoneNotification(), static update => Inventory.OnInventoryChanged += update);
        Badges.Register("EndlessDungeonsList", static () => News.NeedShowDungeonNotification(), static update => UINotificationsManager.OnDungeonsWasShown += update);
        Highlights.Register(GameNavigator.Market, static () => MarketManager.Instance.GetTimeToRefresh(MarketViewMode.Default) <= TimeSpan.Zero, static update => MarketManager.OnAssortmentUpdated += update);
    }
}
