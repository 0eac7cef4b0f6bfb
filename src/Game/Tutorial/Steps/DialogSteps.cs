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

/// <summary>Somebody speaks; a battle waits meanwhile.</summary>
/// <param name="about">
/// what is spoken of, by the name of a target: it stays in the light, nobody stands before it, and a press on it ends the words and counts
/// </param>
sealed class ShowStoryDialogue(string dialogueId, string? about = null) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.ShowStoryDialogue;

    const double LookAgain = 0.5;

    SceneObject? m_Topic;
    double m_Looked;

    /// <summary>The player may take it up or leave it: no hand points at it.</summary>
    public bool IsOffer { get; init; }

    /// <summary>He has pressed what is spoken of.</summary>
    public bool IsTakenUp { get; private set; }

    static StoryDialogueDialog? Dialog => UIManager.Instance?.GetDialog<StoryDialogueDialog>();

    public override bool IsValidForStart() => StoryDialoguesDataStorage.Instance.GetById(dialogueId) is not null && Dialog is not null;

    protected override void Start()
    {
        BattleLessons.Pause(true);
        Dialog!.Show(StoryDialoguesDataStorage.Instance.GetById(dialogueId), about is null ? null : FindTopic);
        if (about is not null && !IsOffer) TutorialPage.Instance.ShowHandBesideSpeaker(FindTopic);
    }

    /// <summary>It may still be on its way to its place, or a building that isn't painted yet and doesn't know how large it is.</summary>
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
