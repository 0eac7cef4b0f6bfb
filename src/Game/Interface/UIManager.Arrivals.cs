using System.Collections;

namespace Tyrmoria.Game;

/// <summary>What happens by itself when a scene has opened, and when no dialog covers the castle any more.</summary>
public sealed partial class UIManager
{
    readonly Action m_BecomeFree;

    /// <summary>
    /// Raised when no dialog is open in the castle and no lesson runs: the moment for offers, letters and other news. A listener that opens a dialog checks
    /// <see cref="IsAnyDialogShown"/> first, because another one may have opened a dialog.
    /// </summary>
    public static event Action? OnCastleFree;

    protected override void Start()
    {
        if (IsCastleOrMap() || Scenes.ActiveName == SceneNames.Battle) StartRoutine(Arrive());
        else if (Scenes.ActiveName == SceneNames.Loading)
        {
            CriticalErrorPanel.LastActiveError = null;
            s_SaidOnTheWay.Clear();
        }
    }

    IEnumerator Arrive()
    {
        if (TryShowUpdatePanel()) yield break;
        yield return Wait.EndOfFrame;
        foreach ((string text, Action? hidden) in s_SaidOnTheWay) ShowNotifyPopup(text, hidden);
        s_SaidOnTheWay.Clear();
        TutorialManager.Instance.InterruptUnlessPossible();
        TutorialManager.Instance.UpdateStep(TutorialStepType.EnterScene);
        if (IsCastleOrMap()) TutorialManager.Instance.TryStartTutorial();
        if (Scenes.ActiveName == SceneNames.Castle) CastleCanvas.OpenQueuedDialog();
        TellCastleIsFree();
        // An error was on the screen, or couldn't be shown, when the last scene was left.
        if ((RequestsManager.Instance.GetPausedRequestError() ?? CriticalErrorPanel.LastActiveError) is { } error) TryShowErrorPanel(error);
    }

    void BecomeFree()
    {
        if (IsAnyDialogShown() || TryShowUpdatePanel() || Scenes.ActiveName != SceneNames.Castle) return;
        PlayerProfile.Instance.TryPostHeroesPower();
        TutorialManager.Instance.TryStartTutorial();
        TellCastleIsFree();
    }

    [Listens(typeof(TutorialManager), nameof(TutorialManager.OnTutorialEnded))]
    void TellCastleIsFree()
    {
        if (Scenes.ActiveName == SceneNames.Castle && !TutorialManager.Instance.IsUnderWay && !IsAnyDialogShown()) OnCastleFree.RaiseSafely();
    }
}
