namespace Tyrmoria.Game;

/// <summary>Something that a scene needs from the server before it opens.</summary>
/// <param name="Begin">requests the data, and sets the result when it has arrived</param>
sealed record SceneWait(string Name, string[] Scenes, Action<SceneWait.Result> Begin)
{
    public sealed class Result
    {
        public bool IsOver { get; private set; }
        public bool HasFailed { get; private set; }

        public void Succeed() => IsOver = true;

        /// <summary>The player has been told, and the next scene stays closed.</summary>
        public void Fail() => IsOver = HasFailed = true;
    }
}

static class SceneWaits
{
    /// <summary>
    /// They run one after another. A feature whose news are shown in the castle or on the map has its row here. If the scene doesn't have to wait for them,
    /// the row succeeds at once.
    /// </summary>
    public static List<SceneWait> All { get; } =
    [
        new("the great bosses", [SceneNames.Castle, SceneNames.Map], UpdateBosses),
        new("the finds of the scouts", [SceneNames.Map], UpdateScouts),
        new("the finds that the guild shares", [SceneNames.Castle], static result =>
        {
            // Other members may have beaten them meanwhile, and then the mark on the guild's hall must disappear.
            if (PlayerProfile.Instance.IsInGuild()) ScoutManager.Instance.UpdateSharedMissionsList(static () => { });
            result.Succeed();
        }),
        new("the chests of the map", [SceneNames.Map], static result => MapScene.UpdateChests(result.Succeed)),
        new("the offers", [SceneNames.Castle], static result =>
        {
            PromoOffersManager.Instance.RefreshOffers(force: false);
            result.Succeed();
        }),
        new("the siege", [SceneNames.Map], static result => SiegeManager.Instance.UpdateForMap(result.Succeed)),
        new("the Arena's season", [SceneNames.Castle], static result =>
        {
            PvpManager.Instance.TryUpdateSeasonInfo();
            result.Succeed();
        }),
        new("the Portal's events", [SceneNames.Castle], static result =>
        {
            EventsManager.Instance.UpdateEvents(fullUpdate: true);
            result.Succeed();
        }),
    ];

    /// <summary>Great bosses exist only for players in a guild.</summary>
    public static void UpdateBosses(SceneWait.Result result)
    {
        if (!PlayerProfile.Instance.IsInGuild() || !WorldBossesManager.Instance.NeedUpdateWorldBosses())
        {
            result.Succeed();
            return;
        }
        GameRequest.GetWorldBossesList(checkGuild: false, reply =>
        {
            try { WorldBossesManager.Instance.UpdateBossMissionsInfo(reply); }
            catch (Exception reason)
            {
                Fail(result, GameErrorCode.LOAD_SCENE_ERROR_03, reason);
                return;
            }
            result.Succeed();
        }, static _ => false);
    }

    static void UpdateScouts(SceneWait.Result result)
    {
        if (PlayerProfile.Instance.IsInited)
            ScoutManager.Instance.TryUpdateMissions(result.Succeed, reason => Fail(result, GameErrorCode.LOAD_SCENE_ERROR_04, reason));
        else result.Succeed();
    }

    /// <summary>Shows the error without a way to try again: a reply that can't be used would be no better the next time.</summary>
    static void Fail(SceneWait.Result result, GameErrorCode code, Exception reason)
    {
        GameError error = new(code);
        error.SetException(reason);
        UIManager.Instance?.TryShowErrorPanel(error);
        result.Fail();
    }

    public static IEnumerable<SceneWait> For(string scene) => All.Where(wait => wait.Scenes.Contains(scene));
}
