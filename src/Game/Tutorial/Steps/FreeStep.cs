using System.Collections;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// A step during which the player may do anything, and all screens work as if there were no lesson. If nothing happens for a while, the hand shows the way.
/// </summary>
abstract class FreeStep : TutorialStepBase
{
    const float Quiet = 5;

    Routine? m_Watch;
    float m_Idle;

    public override bool LeavesFree => true;

    /// <summary>The object that leads on from the current screen, or null.</summary>
    protected abstract SceneObject? FindWay();

    protected override void Start()
    {
        Pointers.PressBegan += OnPress;
        m_Watch = TutorialManager.Instance.StartRoutine(Watch());
    }

    protected override void End()
    {
        Pointers.PressBegan -= OnPress;
        m_Watch?.Stop();
    }

    void OnPress(SceneObject? hit)
    {
        m_Idle = 0;
        TutorialManager.HideTutorialHand();
    }

    IEnumerator Watch()
    {
        SceneObject? way = null;
        while (true)
        {
            m_Idle += GameTime.UnscaledDeltaTime;
            // The player may have opened another screen with a key.
            if (way is not null && !TutorialTargets.CanBePressed(way)) OnPress(way);
            if (m_Idle < Quiet) way = null;
            else if (way is null && FindWay() is { } found && TutorialTargets.CanBePressed(found)) Point(way = found);
            yield return null;
        }
    }

    static void Point(SceneObject way) =>
        TutorialPage.Instance.ShowHand(() => TutorialTargets.AreaOf(way), static () => new SKRect(0, 0, Interface.Size.X, Interface.Size.Y));
}

/// <summary>The player closes whatever is open in the castle.</summary>
sealed class ComeHome : FreeStep
{
    public override TutorialStepType GetStepType() => TutorialStepType.CloseDialog;
    public override bool IsValidForStart() => !IsCompleted();
    public override bool IsCompleted() => UIManager.Instance?.IsAnyDialogShown() != true;
    protected override SceneObject? FindWay() => UIManager.Instance?.GetTopDialog()?.m_CloseButton;
}

/// <summary>The campaign's page opens when the player wants it to.</summary>
sealed class VisitCampaign : FreeStep
{
    public const string Page = nameof(CampaignMissionDialog);

    public override TutorialStepType GetStepType() => TutorialStepType.ShowDialog;
    public override bool IsValidForStart() => !IsCompleted();
    public override bool IsCompleted() => UIManager.Instance?.FindShown(Page) is not null;
    public override bool CanEndIn(string opened) => true;
    protected override SceneObject? FindWay() => NextFight.FindWayFromCastle();
}

/// <summary>The next fight begins when the player wants it to.</summary>
/// <param name="what">the event that completes the step, such as the start of the line-up or of the fight</param>
sealed class NextFight(TutorialStepType what) : FreeStep
{
    static readonly string[] s_Ways = ["tactics.to_battle", "campaign.next_mission", "menu.campaign", "castle.to_battle"];

    public override TutorialStepType GetStepType() => what;
    public override bool CanEndIn(string opened) => true;
    protected override SceneObject? FindWay() => FindWayFromCastle();

    internal static SceneObject? FindWayFromCastle() =>
        s_Ways.Select(TutorialTargets.Find).FirstOrDefault(static way => way is not null && TutorialTargets.CanBePressed(way));
}
