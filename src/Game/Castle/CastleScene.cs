namespace Tyrmoria.Game;

/// <summary>The player's home: the castle with its buildings and people, and the buttons over it.</summary>
sealed class CastleScene : Scene
{
    /// <summary>
    /// The name of the screen that moves the view to a building and repairs it if that is possible now. Its parameter is the type of the building.
    /// </summary>
    const string BuildingScreen = "CastleBuilding";

    public static void Register()
    {
        Scenes.Register(SceneNames.Castle, static () => new CastleScene());
        GameNavigator.Register(BuildingScreen, static type => SceneObjects.Find<CastleWorld>()?.MoveCameraToBuildingAndEnter((BaseBuildingType)type!));
        CastleBadges.Register();
        SocialDialog.Register();
    }

    /// <summary>Call this as soon as it is clear that the castle will open: loading the painting takes longer than everything else.</summary>
    public static void PaintAhead()
    {
        BackdropNode.Prepare("hub");
        CastlePeople.ReadAhead();
    }

    protected override void Open()
    {
        CastleWorld world = Create();
        if (!PlayerProfile.Instance.IsInited) return;
        // The order matters: if the welcome opens a dialog, no offer opens above it.
        world.Object.Add(new CastleWelcome());
        world.Object.Add(new OfferGreetings());
        // The player's last actions may have brought a letter.
        MailManager.Instance.UpdateUnreadCounter(force: true);
        ChatHttpManager.Instance.TryClearMessagesCache();
        ChatHttpManager.Instance.StartListeningChatsFromBackground();
    }

    public static CastleWorld Create()
    {
        Node scene = new("castle scene");
        UIManager manager = UIManager.Instance ?? scene.Add(new UIManager(scene));
        manager.ResourcesHudShowAlways = true;
        CastleWorld world = CastleWorld.Create(scene);
        if (PlayerProfile.Instance.IsInited) CastleCanvas.Create(scene);
        SceneMusic.PlayCastle();
        return world;
    }
}
