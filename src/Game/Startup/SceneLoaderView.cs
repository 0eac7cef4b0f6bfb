namespace Tyrmoria.Game;

/// <summary>What is seen between two scenes.</summary>
sealed partial class SceneLoaderView : BehaviourOn<Canvas>
{
    [FromLayout] Label m_Logo = null!;
    [FromLayout] Label m_Tip = null!;

    protected override void OnCreated() => (m_Logo.Text, m_Tip.Text) = (AppInfo.Name, Localization.Get("weaknesses_description"));

    public static SceneLoaderView Open()
    {
        SceneLoaderView view = Layouts.Create<SceneLoaderView>()!;
        view.Home.SortingOrder = Curtain.OverScreens;
        view.Home.OutlivesScene = true;
        view.Home.Hit = true;
        view.Object.SetActive(true);
        return view;
    }

    [Listens(typeof(Scenes), nameof(Scenes.Loaded))]
    void GiveWay(string scene)
    {
        if (scene != SceneNames.SceneLoader) Home.Add(new Curtain(Curtain.IsScenePainted));
    }
}
