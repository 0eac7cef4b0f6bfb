namespace Tyrmoria.Game;

/// <summary>The battlefield with its camera, the interface over it, and the battle that runs in both.</summary>
sealed class BattleScene : Scene
{
    public static void Register() => Scenes.Register(SceneNames.Battle, static () => new BattleScene());

    /// <summary>Starts painting the ground. Call it as soon as a fight there is likely.</summary>
    public static void PaintAhead(BattleBackgroundType ground) => BackdropNode.Prepare(ResourcesHelper.GetBattleBackground(ground));

    /// <summary>Starts painting the ground of the next battle, if there is one.</summary>
    public static void PaintAhead()
    {
        if (BattleControllerBehaviour.BattleToStart is { } battle) PaintAhead(battle.FieldBackground());
    }

    protected override void Open() => Open(static view => new BattleControllerBehaviour(view));

    /// <param name="controller">creates the behaviour that starts and runs the battle</param>
    public static T Open<T>(Func<BattleViewController, T> controller) where T : Behaviour
    {
        ArtLibrary.Shared.PreloadEffects();
        Node scene = new("battle scene");
        if (UIManager.Instance is null) scene.Add(new UIManager(scene));
        Node world = new("battle world", scene);
        Camera camera = world.Add(new Camera());
        FieldLayers layers = new(world);
        world.Add(new ClickEffectSpawner(camera, layers.Texts));

        Node view = new("battle view", scene);
        BattleViewController viewController = view.Add(new BattleViewController
        {
            Layers = layers,
            BattleEnvironment = world.Add(new BattleEnvironment(camera, layers)),
            BattleHud = BattleHud.Create(scene),
            BackgroundMusic = view.Add(new BackMusic()),
            TextPool = view.Add(new TextPool(layers)),
        });
        return new Node("battle", scene).Add(controller(viewController));
    }
}
