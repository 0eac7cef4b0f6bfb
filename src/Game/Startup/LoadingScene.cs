namespace Tyrmoria.Game;

/// <summary>The title with a progress bar. Both stay until the next scene is completely visible.</summary>
sealed class LoadingScene : Scene
{
    public static void Register() => Scenes.Register(SceneNames.Loading, static () => new LoadingScene());

    protected override void Prepare(Action<float> progress) => TitleSheet.BeginReading();

    protected override void Open()
    {
        Node scene = new("loading scene");
        scene.Add(new UIManager(scene));
        scene.Add(new Loading(OpenView()));
        CastleScene.PaintAhead();
    }

    public static LoaderView OpenView()
    {
        LoaderView view = Layouts.Create<LoaderView>(TitleSheet.BehindDialogs())!;
        ((Canvas)view.Object).Above = 1;
        view.Object.SetActive(true);
        return view;
    }
}
