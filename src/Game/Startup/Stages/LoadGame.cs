using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Opens the castle, or the first battle, behind the loading screen.</summary>
sealed class LoadGame : LoadingStage
{
    SceneLoading? m_Loading;

    protected override void OnStart() => FreeSpace.Ensure(FreeSpace.ForGame, () =>
    {
        m_Loading = Scenes.LoadAsync(Lessons.ChooseFirstScene());
        m_Loading.AllowsChange = false;
    });

    protected override void Update()
    {
        if (m_Loading is not { } loading) return;
        SetLocalProgress(loading.Progress);
        if (loading.Progress < SceneLoading.Ready) return;
        AutomaticRestart.Forget();
        loading.AllowsChange = true;
        m_Loading = null;
        Finish();
    }
}
