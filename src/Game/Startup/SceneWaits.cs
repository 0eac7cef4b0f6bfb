namespace Tyrmoria.Game;

/// <summary>Something that a scene needs of the server before it opens.</summary>
/// <param name="Begin">asks for it, and says in the result when it is there</param>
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
    /// One after another. A feature whose news the castle or the map shows has its row here; one that nobody has to wait for succeeds at once.
    /// </summary>
    public static List<SceneWait> All { get; } =
    [
        new("the great bosses", [SceneNames.Castle, SceneNames.Map], UpdateBosses),
        new("the finds of the scouts", [SceneNames.Map], UpdateScouts),
        new("the finds that the guild shares", [SceneNames.Castle], static result =>
        {
            // Others beat them meanwhile, and the mark on the guild's hall would call to nobody.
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

    /// <summary>Only a guild has any.</summary>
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

    /// <summary>An answer that can't be used will be no better the next time.</summary>
    static void Fail(SceneWait.Result result, GameErrorCode code, Exception reason)
    {
        GameError error = new(code);
        error.SetException(reason);
        UIManager.Instance?.TryShowErrorPanel(error);
        result.Fail();
    }

    public static IEnumerable<SceneWait> For(string scene) => All.Where(wait => wait.Scenes.Contains(scene));
}
