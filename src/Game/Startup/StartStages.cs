namespace Tyrmoria.Game;

/// <summary>A stage of the start, and the stages that must be done before it.</summary>
sealed record StageRow(Func<Loading, LoadingStage> Make, params StageRow[] After);

/// <summary>
/// The stages of the game's start. They run side by side, and each waits only for the stages that it needs. A feature that has to know something of the
/// server before the game begins has a row here, after <see cref="s_Profile"/> and before <see cref="s_Game"/>.
/// </summary>
static class StartStages
{
    static readonly StageRow
        s_OwnServer = new(static _ => new LoadOwnServer()),
        s_Endpoints = new(static _ => new LoadEndpoints(), s_OwnServer),
        s_Server = new(static _ => new LoadServer(), s_Endpoints),
        s_CentralTest = new(static _ => new LoadTestDirect(DirectTestMode.Central), s_Server),
        s_GameTest = new(static _ => new LoadTestDirect(DirectTestMode.Game), s_Server),
        s_Geolocation = new(static _ => new LoadUpdateGeolocation(), s_Server),
        s_Invitation = new(static _ => new LoadInvitation()),
        s_LastLogin = new(static _ => new LoadLoginLastServer(), s_CentralTest, s_GameTest, s_Invitation),
        s_Login = new(static _ => new LoadLogin(), s_LastLogin),
        s_BalanceInfo = new(static start => new LoadBalanceInfo(start.Info), s_Login),
        s_LocalBalance = new(static start => new LoadLocalBalance(start.Info)),
        s_LocalStorages = new(static start => new LoadStorages(start.Info, true), s_LocalBalance),
        s_DownloadBalance = new(static start => new LoadDownloadBalance(start.Info, start.DownloadPanel), s_BalanceInfo, s_LocalStorages),
        s_Storages = new(static start => new LoadStorages(start.Info, false), s_DownloadBalance),
        s_ServerTime = new(static _ => new LoadServerTime(), s_GameTest),
        s_AdOffers = new(static _ => new LoadAdOffers()),
        s_Profile = new(static start => new LoadProfile(start.Info), s_Storages, s_ServerTime, s_AdOffers),
        s_IdleGrind = new(static _ => new LoadIdleGrind(), s_Profile),
        s_Notifications = new(static _ => new LoadNotifications(), s_Profile),
        s_Quests = new(static _ => new LoadQuests(), s_Profile),
        s_Offers = new(static _ => new LoadOffers(), s_Profile),
        s_Dungeons = new(static start => new LoadDungeons(start.Info), s_Profile),
        s_WorldBosses = new(static _ => new LoadWorldBosses(), s_Profile),
        s_Scouts = new(static _ => new LoadScouts(), s_Profile),
        s_Game = new(static start => new LoadGame(start.Info), s_IdleGrind, s_Notifications, s_Quests, s_Offers, s_Dungeons, s_WorldBosses, s_Scouts);

    public static readonly IReadOnlyList<StageRow> All =
    [
        s_OwnServer, s_Endpoints, s_Server, s_CentralTest, s_GameTest, s_Geolocation, s_Invitation, s_LastLogin, s_Login,
        s_BalanceInfo, s_LocalBalance, s_LocalStorages, s_DownloadBalance, s_Storages, s_ServerTime, s_AdOffers,
        s_Profile, s_IdleGrind, s_Notifications, s_Quests, s_Offers, s_Dungeons, s_WorldBosses, s_Scouts, s_Game,
    ];
}
