namespace Tyrmoria.Game;

/// <summary>A stage of the start, and the stages that it cannot begin before.</summary>
sealed record StageRow(Func<Loading, LoadingStage> Make, params StageRow[] After);

/// <summary>
/// The start of the game. What a stage doesn't need it doesn't wait for: they run side by side. A feature that has to know
/// something of the server before the game begins has a row here, after <see cref="Profile"/> and before <see cref="Game"/>.
/// </summary>
static class StartStages
{
    static readonly StageRow
        OwnServer = new(static _ => new LoadOwnServer()),
        Endpoints = new(static _ => new LoadEndpoints(), OwnServer),
        Server = new(static _ => new LoadServer(), Endpoints),
        CentralTest = new(static _ => new LoadTestDirect(DirectTestMode.Central), Server),
        GameTest = new(static _ => new LoadTestDirect(DirectTestMode.Game), Server),
        Geolocation = new(static _ => new LoadUpdateGeolocation(), Server),
        LastLogin = new(static _ => new LoadLoginLastServer(), CentralTest, GameTest),
        Login = new(static _ => new LoadLogin(), LastLogin),
        BalanceInfo = new(static start => new LoadBalanceInfo(start.Info), Login),
        LocalBalance = new(static start => new LoadLocalBalance(start.Info)),
        LocalStorages = new(static start => new LoadStorages(start.Info, true), LocalBalance),
        DownloadBalance = new(static start => new LoadDownloadBalance(start.Info, start.DownloadPanel), BalanceInfo, LocalStorages),
        Storages = new(static start => new LoadStorages(start.Info, false), DownloadBalance),
        ServerTime = new(static _ => new LoadServerTime(), GameTest),
        AdOffers = new(static _ => new LoadAdOffers()),
        Profile = new(static start => new LoadProfile(start.Info), Storages, ServerTime, AdOffers),
        IdleGrind = new(static _ => new LoadIdleGrind(), Profile),
        Notifications = new(static _ => new LoadNotifications(), Profile),
        Quests = new(static _ => new LoadQuests(), Profile),
        Offers = new(static _ => new LoadOffers(), Profile),
        Dungeons = new(static start => new LoadDungeons(start.Info), Profile),
        WorldBosses = new(static _ => new LoadWorldBosses(), Profile),
        Scouts = new(static _ => new LoadScouts(), Profile),
        Game = new(static start => new LoadGame(start.Info), IdleGrind, Notifications, Quests, Offers, Dungeons, WorldBosses, Scouts);

    public static readonly IReadOnlyList<StageRow> All =
    [
        OwnServer, Endpoints, Server, CentralTest, GameTest, Geolocation, LastLogin, Login, BalanceInfo, LocalBalance, LocalStorages, DownloadBalance, Storages, ServerTime,
        AdOffers, Profile, IdleGrind, Notifications, Quests, Offers, Dungeons, WorldBosses, Scouts, Game,
    ];
}
