namespace Tyrmoria.Game;

/// <summary>The scene between two scenes.</summary>
sealed class TransitionScene : Scene
{
    public static void Register() => Scenes.Register(SceneNames.SceneLoader, static () => new TransitionScene());

    protected override void Open()
    {
        SceneLoaderView.Open();
        Node scene = new("scene loader");
        scene.Add(new UIManager(scene));
        scene.Add(new SceneLoader());
    }
}
