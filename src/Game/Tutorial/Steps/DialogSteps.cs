using SkiaSharp;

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

/// <summary>Shows a story dialogue. A battle is paused meanwhile.</summary>
/// <param name="about">
/// the name of the target that the dialogue is about, or null. The target stays bright and isn't covered. A press on it ends the dialogue and reaches the
/// target.
/// </param>
sealed class ShowStoryDialogue(string dialogueId, string? about = null) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.ShowStoryDialogue;

    const double LookAgain = 0.5;

    SceneObject? m_Topic;
    double m_Looked;

    /// <summary>The player may press the target or not, so no hand points at it.</summary>
    public bool IsOffer { get; init; }

    /// <summary>The player has pressed the target.</summary>
    public bool IsTakenUp { get; private set; }

    static StoryDialogueDialog? Dialog => UIManager.Instance?.GetDialog<StoryDialogueDialog>();

    public override bool IsValidForStart() => StoryDialoguesDataStorage.Instance.GetById(dialogueId) is not null && Dialog is not null;

    protected override void Start()
    {
        BattleLessons.Pause(true);
        Dialog!.Show(StoryDialoguesDataStorage.Instance.GetById(dialogueId), about is null ? null : FindTopic);
        if (about is not null && !IsOffer) TutorialPage.Instance.ShowHandBesideSpeaker(FindTopic);
    }

    /// <summary>
    /// The target's area is needed anew each time: the target may still be moving, or be a building that isn't painted yet and so has no size.
    /// </summary>
    SKRect? FindTopic()
    {
        if (m_Topic is not { ActiveInTree: true } || GameTime.RealtimeSinceStartup - m_Looked > LookAgain)
            (m_Topic, m_Looked) = (TutorialTargets.Named(about!) ?? TutorialTargets.Find(about!), GameTime.RealtimeSinceStartup);
        return m_Topic is null ? null : TutorialTargets.AreaOf(m_Topic);
    }

    protected override void End()
    {
        IsTakenUp = Dialog is { IsTopicPressed: true };
        BattleLessons.Pause(false);
    }
}
