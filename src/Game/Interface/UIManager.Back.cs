namespace Tyrmoria.Game;

/// <summary>Handles the back key, which closes what lies uppermost.</summary>
public sealed partial class UIManager
{
    /// <summary>Raised for the back key when no dialog is open and the scene has no rule of its own.</summary>
    public static event Action? OnSceneBackButtonPressed;

    protected override void Update()
    {
        RenewWithTime();
        if (!InputState.BackPressed && !(InputState.WasPressed(Key.Space) && IsSpaceForPause)) return;
        if (TextField.TakesBack || IsGlobalLockActive || IsErrorPanelShown || IsUpdatePanelShown) return;
        // First of all, even in a lesson: an open list lies above the dialog that the lesson wants closed, or above the settings.
        if (Passing.CloseTop()) return;
        if (TutorialManager.Instance.IsActive())
        {
            BackInLesson();
            return;
        }
        if (m_NotifyPopup is { IsShown: true } toast)
        {
            toast.Finish();
            // In a fight the player wants to pause or to go on, whatever notice is shown.
            if (!IsSpaceForPause) return;
        }
        if (GetTopDialog() is not { } top) LeaveScene();
        else if (top.CanUseAndroidBackButton()) top.GoBack();
        else if (!top.IsLocked()) top.OnClickAndroidBackButton();
    }

    /// <summary>Whether Space pauses the fight or lets it go on. Portraits and buttons are pressed with Enter there.</summary>
    internal bool IsSpaceForPause => GetTopDialog() is null or CombatSettingsDialog && !TutorialPage.Instance.IsActive()
        && BattleContexts is { gameState: { hasState: true, hasGameOver: false, state.Value: not Battle.BattleState.TacticsSetup } };

    /// <summary>
    /// Whether Space doesn't press what has the focus. This includes the result of a fight: a player who wanted to pause in the last moment must not skip it.
    /// </summary>
    internal bool IsSpaceTaken => IsSpaceForPause || GetTopDialog() is ResultDialog;

    /// <summary>
    /// What Enter does if nothing has the focus, or null. It does the same as the player's next press: in a lesson what the hand shows, in a question the green
    /// answer, and it goes on where a press anywhere does. If no answer is green, or if it costs something, the player has to choose.
    /// </summary>
    internal Action? FindWayOn()
    {
        if (IsGlobalLockActive || IsErrorPanelShown || IsUpdatePanelShown) return null;
        BaseDialog? top = GetTopDialog();
        if (top is StoryDialogueDialog story) return story.OnClickNext;
        if (TutorialPage.Instance.IsActive()) return TutorialPage.Instance.PressPointed;
        if (top is null || top.IsLocked()) return null;
        return top.Object switch
        {
            ConfirmFrame sheet when FindGreen(sheet) is { } green => green.Click.Raise,
            ResultFrame result when Pointers.IsClicked(result) => () => Pointers.Click(result),
            _ => null,
        };
    }

    static Button? FindGreen(SceneObject item) => !item.ActiveSelf ? null : item is Button { Style: ButtonStyle.Go, Interactable: true } button ? button
        : item.Children.Select(FindGreen).FirstOrDefault(static found => found is not null);

    /// <summary>
    /// The back key doesn't leave a lesson, but it always does something: it skips a dialogue, closes what the lesson wants closed, pauses a fight, or lets the
    /// hand attract attention. Otherwise the player can reach the settings and the exit with it, as always: a player who can't read the language learns nothing
    /// from the lesson.
    /// </summary>
    void BackInLesson()
    {
        bool isClosing = TutorialManager.Instance.GetActiveStage()?.GetActiveStep()?.GetStepType() == TutorialStepType.CloseDialog;
        BaseDialog? top = GetTopDialog();
        if (top is StoryDialogueDialog story && !story.IsLocked()) story.OnClickAndroidBackButton();
        else if (top?.m_CloseButton is { } cross && cross == TutorialManager.Instance.GetInteractionLockObject()) Pointers.Click(cross);
        else if (top?.IsAboutGame == true) top.GoBack();
        else if (TutorialPage.Instance.IsActive() && Scenes.ActiveName != SceneNames.Castle) TutorialPage.Instance.CallBack();
        else if ((isClosing || top is ChatHttpDialog) && top?.CanUseAndroidBackButton() == true) top.GoBack();
        else if (isClosing && top?.IsLocked() == false) top.OnClickAndroidBackButton();
        else if (Scenes.ActiveName == SceneNames.Castle ? !TutorialManager.Instance.NeedLockAllInput() : top is null && Scenes.ActiveName == SceneNames.Battle)
            LeaveScene();
    }

    void LeaveScene()
    {
        if (Scenes.ActiveName == SceneNames.Castle) GetDialog<ConfirmActionDialog>()?.Show(ConfirmActionDialog.RedirectMode.ExitGame, null);
        else if (Scenes.ActiveName == SceneNames.Map) LoadScene(SceneNames.Castle);
        else OnSceneBackButtonPressed.RaiseSafely();
    }
}
