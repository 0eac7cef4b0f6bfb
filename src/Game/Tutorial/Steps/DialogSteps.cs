using Tyrmoria.Balance;
using Tyrmoria.Client;

namespace Tyrmoria.Game;

/// <summary>Waits until a dialog opens.</summary>
sealed class ShowDialog(string dialog) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.ShowDialog;
    public override bool IsValidForStart() => !IsCompleted();
    public override bool IsCompleted() => UIManager.Instance?.FindShown(dialog) is not null;
}

/// <summary>Waits until a dialog is closed.</summary>
sealed class CloseDialog(string dialog) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.CloseDialog;
    public override bool IsCompleted() => UIManager.Instance?.FindShown(dialog) is null;
}

/// <summary>Waits until a dialog is open and nothing lies above it any more.</summary>
sealed class CloseDialogsOnTop(string dialog) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.CloseDialog;
    public override bool Hears(TutorialStepType what) => what is TutorialStepType.ShowDialog or TutorialStepType.CloseDialog;
    public override bool IsValidForStart() => !IsCompleted();
    public override bool IsCompleted() => UIManager.Instance?.GetTopDialog() is { } top && top.GetType().Name == dialog && !top.IsLocked();
}

/// <summary>Somebody speaks; a battle waits meanwhile.</summary>
sealed class ShowStoryDialogue(string dialogueId) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.ShowStoryDialogue;

    static StoryDialogueDialog? Dialog => UIManager.Instance?.GetDialog<StoryDialogueDialog>();

    public override bool IsValidForStart() => StoryDialoguesDataStorage.Instance.GetById(dialogueId) is not null && Dialog is not null;

    protected override void Start()
    {
        BattleLessons.Pause(true);
        Dialog!.Show(StoryDialoguesDataStorage.Instance.GetById(dialogueId));
    }

    protected override void End() => BattleLessons.Pause(false);
}
