using System.Collections;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Begins lessons where the player can be taught, and goes on with interrupted ones as soon as he is back there.</summary>
sealed class Lessons : Behaviour
{
    const float Pause = 1;

    float m_Quiet;

    /// <summary>Turns lessons on, once, when the game starts. Until then every player counts as through.</summary>
    public static void Open()
    {
        TutorialManager.StartGroup = static () => new TutorialGroupStart();
        TutorialManager.Page = TutorialPage.Instance;
        Pointers.Gate = TutorialGate.Allows;
        if (TutorialPage.Instance.Get<Lessons>() is null) TutorialPage.Instance.Object.Add<Lessons>();
    }

    protected override void OnEnabled() => Scenes.Loaded += OnSceneLoaded;
    protected override void OnDisabled() => Scenes.Loaded -= OnSceneLoaded;

    void OnSceneLoaded(string scene)
    {
        StartRoutine(AfterFirstFrame());

        IEnumerator AfterFirstFrame()
        {
            yield return Wait.EndOfFrame;
            if (scene != Scenes.ActiveName) yield break;
            TutorialManager.Instance.InterruptUnlessPossible();
            if (IsAtHome) TryStart();
            TutorialManager.Instance.UpdateStep(TutorialStepType.EnterScene);
        }
    }

    static bool IsAtHome => Scenes.ActiveName is SceneNames.Castle or SceneNames.Map;

    static void TryStart()
    {
        TutorialManager.Instance.TryStartTutorial();
        TutorialManager.Instance.InterruptUnlessPossible();
    }

    protected override void Update()
    {
        bool isQuiet = IsAtHome && !TutorialManager.Instance.IsActive() && UIManager.Instance?.IsAnyDialogShown() == false;
        m_Quiet = isQuiet ? m_Quiet + GameTime.UnscaledDeltaTime : 0;
        if (m_Quiet < Pause) return;
        m_Quiet = 0;
        TryStart();
    }
}
