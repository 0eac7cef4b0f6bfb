namespace Tyrmoria.Game;

/// <summary>The player's home: the castle with its buildings and people, and the buttons over it.</summary>
sealed class CastleScene : Scene
{
    /// <summary>Leads to a building, whose type it gets, and repairs it if that is possible now.</summary>
    const string BuildingScreen = "CastleBuilding";

    public static void Register()
    {
        Scenes.Register(SceneNames.Castle, static () => new CastleScene());
        GameNavigator.Register(BuildingScreen, static type => SceneObjects.Find<CastleWorld>()?.MoveCameraToBuildingAndEnter((BaseBuildingType)type!));
        CastleBadges.Register();
        SocialDialog.Register();
    }

    /// <summary>Call it as soon as the way leads here: the painting takes longer than all the rest.</summary>
    public static void PaintAhead()
    {
        BackdropNode.Prepare("hub");
        CastlePeople.ReadAhead();
    }

    protected override void Open()
    {
        CastleWorld world = Create();
        if (!PlayerProfile.Instance.IsInited) return;
        // In this order: whoever is welcomed sees no offer over it.
        world.Object.Add(new CastleWelcome());
        world.Object.Add(new OfferGreetings());
        // What he did on the way may have brought him a letter.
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
