namespace Tyrmoria.Game;

/// <summary>Waits until the player clicks a target. The step is over at the end of the frame: by then the click has opened the next screen.</summary>
sealed class ClickButton(string target) : PointingStep(target)
{
    /// <summary>Called when the step would start. False if the player is already where the click would lead.</summary>
    public Func<bool> IsNeeded { get; init; } = static () => true;

    public override TutorialStepType GetStepType() => TutorialStepType.ClickButton;
    public override bool IsValidForStart() => IsNeeded();

    /// <summary>A step that is skipped if its target isn't there, such as the close button of a dialog that may be closed already.</summary>
    public static ClickButton IfThere(string target) => new(target) { IsNeeded = () => TutorialTargets.Find(target) is not null };

    protected override void Start()
    {
        Pointers.Clicked += OnClicked;
        base.Start();
    }

    protected override void End()
    {
        Pointers.Clicked -= OnClicked;
        base.End();
    }

    void OnClicked(SceneObject item)
    {
        if (Target is not null && TutorialTargets.Reaches(item, Target)) TutorialManager.Instance.ProcessStep(TutorialStepType.ClickButton);
    }
}

/// <summary>The player casts the hero's ultimate. The battle is paused until then.</summary>
sealed class UltimateButtonPress(int unitId) : PointingStep($"battle.ultimate:{unitId}")
{
    public override TutorialStepType GetStepType() => TutorialStepType.UltimateButtonPress;

    /// <summary>A hero who has died meanwhile has no button any more.</summary>
    public override bool IsValidForStart() => TutorialTargets.Find($"battle.ultimate:{unitId}") is not null;

    protected override void Start()
    {
        BattleLessons.Pause(true);
        base.Start();
    }

    protected override void End()
    {
        base.End();
        BattleLessons.Pause(false);
    }
}

sealed class ClickBaseBuilding(BaseBuildingType building) : PointingStep($"castle.building:{building}")
{
    public override TutorialStepType GetStepType() => TutorialStepType.ClickBaseBuilding;
}

/// <summary>The player drags a hero from one sector of the field to another.</summary>
sealed class DragHeroInArmySetup(int fromSector, int toSector) : PointingStep($"tactics.sector:{fromSector}")
{
    public int FromSector => fromSector;
    public int ToSector => toSector;

    public override TutorialStepType GetStepType() => TutorialStepType.DragHeroInArmySetup;

    protected override void Point(SceneObject item) => TutorialPage.Instance.DragHand(() => TutorialTargets.AreaOf(item),
        () => TutorialTargets.Find($"tactics.sector:{toSector}") is { } to ? TutorialTargets.AreaOf(to) : null);
}
