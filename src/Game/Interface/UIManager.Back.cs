namespace Tyrmoria.Game;

/// <summary>What the back key leads back from, the uppermost first.</summary>
public sealed partial class UIManager
{
    /// <summary>The back key, when no dialog is open and the scene has no rule of its own.</summary>
    public static event Action? OnSceneBackButtonPressed;

    protected override void Update()
    {
        if (InputState.WasPressed(Key.Enter) && !TextField.TakesKeys && !IsGlobalLockActive && !IsErrorPanelShown && !IsUpdatePanelShown) GoOn();
        if (!InputState.BackPressed || TextField.TakesKeys || IsGlobalLockActive || IsErrorPanelShown || IsUpdatePanelShown) return;
        if (TutorialManager.Instance.IsActive())
        {
            BackInLesson();
            return;
        }
        if (Passing.CloseTop()) return;
        if (m_NotifyPopup is { IsShown: true } toast) toast.Finish();
        else if (GetTopDialog() is not { } top) LeaveScene();
        else if (top.CanUseAndroidBackButton()) top.RequestHideWithAndroidBackButton();
        else if (!top.IsLocked()) top.OnClickAndroidBackButton();
    }

    /// <summary>
    /// Enter does what the next press would do: in a lesson where the hand points, in a question the green answer. Where none is green, or it
    /// costs something, the player has to press it himself.
    /// </summary>
    void GoOn()
    {
        BaseDialog? top = GetTopDialog();
        if (top is StoryDialogueDialog story) story.OnClickNext();
        else if (TutorialManager.Instance.IsActive()) TutorialPage.Instance?.PressPointed();
        else if (top is { Object: ConfirmFrame sheet } && !top.IsLocked()) FindGreen(sheet)?.Click.Raise();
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
        else if (top?.IsAboutGame == true) top.RequestHideWithAndroidBackButton();
        else if (TutorialPage.Instance.IsActive() && Scenes.ActiveName != SceneNames.Castle) TutorialPage.Instance.CallBack();
        else if (isClosing && top?.CanUseAndroidBackButton() == true) top.RequestHideWithAndroidBackButton();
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
