using System.Collections;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// The player presses one thing. The hand points at it, and nothing else can be pressed, as long as it can be reached at all:
/// whatever has opened above it is the player's to close. A thing that doesn't appear interrupts the lesson.
/// </summary>
abstract class PointingStep(string target) : TutorialStepBase
{
    const float LongestSearch = 3, LookAgain = 0.5f;

    /// <summary>What stays in the light with it: numbers that change with the press, for example.</summary>
    public string? InLight { get; init; }

    Routine? m_Search;

    /// <summary>What was found under the name, whether it can be reached now or not.</summary>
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
            // A list that was filled anew shows something else in the same row.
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

    /// <summary>A sheet is read before it is closed, and lies on a shadow of its own: another one around it would leave a pale border.</summary>
    static bool IsCrossOfSheet(SceneObject item) => item.Parent is { Parent: SheetFrame frame } && frame.CloseButton == item;
}
