namespace Tyrmoria.Game;

/// <summary>What is seen between two scenes.</summary>
sealed class SceneLoaderView : BehaviourOn<Canvas>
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

    protected override void OnEnabled() => Scenes.Loaded += GiveWay;
    protected override void OnDisabled() => Scenes.Loaded -= GiveWay;

    void GiveWay(string scene)
    {
        if (scene != SceneNames.SceneLoader) Home.Add(new Curtain(Curtain.IsScenePainted));
    }
}
