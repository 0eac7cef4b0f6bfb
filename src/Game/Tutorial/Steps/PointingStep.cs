using System.Collections;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// The player presses one target. The hand points at it, and nothing else can be pressed. If something covers the target, everything can be pressed, so that
/// the player can close it. If the target doesn't appear, the lesson is interrupted.
/// </summary>
abstract class PointingStep(string target) : TutorialStepBase
{
    const float LongestSearch = 3, LookAgain = 0.5f;

    /// <summary>The name of a widget that stays bright together with the target, for example numbers that change with the press.</summary>
    public string? InLight { get; init; }

    Routine? m_Search;

    /// <summary>The object with the target's name, whether it can be pressed now or not. Null if there is none.</summary>
    protected SceneObject? Target { get; private set; }

    protected override void Start() => m_Search = TutorialManager.Instance.StartRoutine(Search());

    protected override void End()
    {
        m_Search?.Stop();
        TutorialManager.Instance.LockAllInput(false);
    }

    IEnumerator Search()
    {
        for (float missing = 0, looked = 0; missing < LongestSearch; looked += GameTime.UnscaledDeltaTime)
        {
            // Searched again from time to time, because a list that was filled anew shows something else in the same row.
            if (Target is not { ActiveInTree: true } || looked > LookAgain) (Target, looked) = (TutorialTargets.Find(target), 0);
            Show(Target is not null && TutorialTargets.CanBePressed(Target) ? Target : null);
            TutorialManager.Instance.LockAllInput(Target is null);
            missing = Target is null ? missing + GameTime.UnscaledDeltaTime : 0;
            yield return null;
        }
        Log.Warning($"A lesson looked for '{target}' in vain and is interrupted");
        TutorialManager.Instance.InterruptActiveGroup();
    }

    void Show(SceneObject? item)
    {
        if (item == GetInteractionLockObject()) return;
        SetInteractionLockObject(item);
        if (item is null) TutorialManager.HideTutorialHand();
        else Point(item);
    }

    protected virtual void Point(SceneObject item)
    {
        Widget? light = InLight is { } name ? TutorialTargets.Named(name) : null;
        TutorialPage.Instance.ShowHand(() => TutorialTargets.AreaOf(item),
            IsCrossOfSheet(item) ? static () => new SKRect(0, 0, Interface.Size.X, Interface.Size.Y)
            : () => TutorialTargets.AreaOf(item) is { } area && light is not null && TutorialTargets.AreaOf(light) is { } around
                ? SKRect.Union(area, around) : null);
    }

    /// <summary>
    /// Whether the target is the close button of a sheet. Then nothing is darkened: the player reads the sheet before closing it, and the sheet has a shadow
    /// of its own, so a second one around it would leave a pale border.
    /// </summary>
    static bool IsCrossOfSheet(SceneObject item) => item.Parent is { Parent: SheetFrame frame } && frame.CloseButton == item;
}
