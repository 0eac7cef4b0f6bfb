namespace Tyrmoria.Game;

/// <summary>The whole world from above.</summary>
sealed class MapScene : Scene
{
    /// <summary>The name of the screen that opens the map, or tells the player what unlocks it.</summary>
    public const string Screen = "Map";

    public static void Register()
    {
        Scenes.Register(SceneNames.Map, static () => new MapScene());
        GameNavigator.Register(Screen, static _ => Enter());
        ScreenMarks.Locks.Register(Screen, static () => !IsOpen, static update => PlayerProfile.OnMissionCompleted += _ => update());
    }

    /// <summary>Call this as soon as it is clear that the map will open: loading the painting takes longer than everything else.</summary>
    public static void PaintAhead() => BackdropNode.Prepare(Map.Picture);

    public static bool IsOpen => PlayerProfile.Instance.IsMissionCompleted(Constants.MapLockMissionId, MissionDifficulty.Normal);

    public static string OpensAfter => MissionsDataStorage.Instance.OpensAfter(Constants.MapLockMissionId);

    public static void Enter()
    {
        if (!IsOpen)
        {
            Navigator.Current.Toast(OpensAfter);
            return;
        }
        Map.ClearMapFocusCache();
        UIManager.Instance?.LoadScene(SceneNames.Map);
    }

    /// <summary>Loads the chests from the server and then calls <paramref name="known"/>; at once if they are known already.</summary>
    public static void UpdateChests(Action known)
    {
        PlayerProfile player = PlayerProfile.Instance;
        if (!player.IsInited || !player.NeedRefreshMapRewards())
        {
            known();
            return;
        }
        GameRequest.UpdateMapRewards(reply =>
        {
            player.UpdateMapRewards(reply);
            known();
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.NoMapChests) return false;
            player.MapRewardsSpawnIds.Clear();
            known();
            return true;
        });
    }

    /// <summary>Also marks the new chests as seen, whichever way has led to the map.</summary>
    protected override void Open()
    {
        Create();
        UINotificationsManager.Instance.MarkMapShown();
    }

    public static Map Create()
    {
        Node scene = new("map scene");
        if (UIManager.Instance is null) scene.Add(new UIManager(scene));
        Map map = Map.Create(scene);
        Layouts.CreateScreen(typeof(MapCanvas), scene)?.Object.SetActive(true);
        SceneMusic.PlayMap();
        return map;
    }
}
