using System.Collections;

namespace Tyrmoria.Game;

/// <summary>Runs between two scenes: updates what the next one shows, then opens it.</summary>
sealed class SceneLoader : Behaviour
{
    static string? m_SceneNameToLoad;

    /// <summary>Raised when everything that the next scene needs is there.</summary>
    public static event Action? OnSceneLoadingProcessEnd;

    /// <summary>Opens a scene, with the transition in between. A game that was started with a single fight or screen has no transition.</summary>
    public static void Open(string sceneName)
    {
        SetTargetScene(sceneName);
        if (sceneName == SceneNames.Castle) CastleScene.PaintAhead();
        else if (sceneName == SceneNames.Map) MapScene.PaintAhead();
        else BattleScene.PaintAhead();
        Scenes.Load(Scenes.IsKnown(SceneNames.SceneLoader) ? SceneNames.SceneLoader : sceneName);
    }

    public static void SetTargetScene(string sceneName) => m_SceneNameToLoad = sceneName;
    public static void ResetLoader() => m_SceneNameToLoad = null;

    protected override void OnEnabled() => FrameLoop.IsHurried = true;
    protected override void OnDisabled() => FrameLoop.IsHurried = false;

    protected override void Start() => StartRoutine(ProcessLoading());

    static IEnumerator ProcessLoading()
    {
        if (m_SceneNameToLoad is not { } target) yield break;
        SceneLoading loading = Scenes.LoadAsync(target);
        loading.AllowsChange = false;
        foreach (SceneWait wait in SceneWaits.For(target))
        {
            SceneWait.Result result = new();
            wait.Begin(result);
            yield return Wait.Until(() => result.IsOver);
            if (!result.HasFailed) continue;
            // The player goes on with the error panel that is open now.
            Log.Error($"error loading stage: {wait.Name}");
            yield break;
        }
        OnSceneLoadingProcessEnd.RaiseSafely();
        m_SceneNameToLoad = null;
        loading.AllowsChange = true;
    }
}
