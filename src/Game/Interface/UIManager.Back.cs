namespace Tyrmoria.Game;

/// <summary>What the back key leads back from, the uppermost first.</summary>
public sealed partial class UIManager
{
    /// <summary>The back key, when no dialog is open and the scene has no rule of its own.</summary>
    public static event Action? OnSceneBackButtonPressed;

    protected override void Update()
    {
        RenewWithTime();
        if (!InputState.BackPressed && !(InputState.WasPressed(Key.Space) && IsSpaceForPause)) return;
        if (TextField.TakesBack || IsGlobalLockActive || IsErrorPanelShown || IsUpdatePanelShown) return;
        // Before any lesson: an open list lies above what the lesson wants closed, or above the settings.
        if (Passing.CloseTop()) return;
        if (TutorialManager.Instance.IsActive())
        {
            BackInLesson();
            return;
        }
        if (m_NotifyPopup is { IsShown: true } toast)
        {
            toast.Finish();
            // There he wants to stop the fight or to go on, whatever stands above it.
            if (!IsSpaceForPause) return;
        }
        if (GetTopDialog() is not { } top) LeaveScene();
        else if (top.CanUseAndroidBackButton()) top.GoBack();
        else if (!top.IsLocked()) top.OnClickAndroidBackButton();
    }

    /// <summary>In a fight the largest key stops it and lets it go on; portraits and buttons are pressed with Enter.</summary>
    internal bool IsSpaceForPause => GetTopDialog() is null or CombatSettingsDialog && !TutorialPage.Instance.IsActive()
        && BattleContexts is { gameState: { hasState: true, hasGameOver: false, state.Value: not Battle.BattleState.TacticsSetup } };

    /// <summary>Whoever wanted to stop the fight in its last moment doesn't pass over how it has ended.</summary>
    internal bool IsSpaceTaken => IsSpaceForPause || GetTopDialog() is ResultDialog;

    /// <summary>
    /// What Enter does without any focus, as the next press would: in a lesson it does what the hand shows, in a question it gives the green answer,
    /// and it goes on where one may press anywhere. Where no answer is green, or it costs something, the player has to choose himself.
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
    /// A lesson isn't left by a key, but whoever presses it isn't ignored: words are passed over, what the lesson wants closed is closed,
    /// and a fight pauses or its hand calls him back. Else the game itself can be set or left, as always: who can't read the language learns nothing.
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
