namespace Tyrmoria.Game;

/// <summary>Over at the end of the frame: by then the click has opened whatever it opens.</summary>
sealed class ClickButton(string target) : PointingStep(target)
{
    /// <summary>Asked when its turn comes. No: the player is where it would lead him.</summary>
    public Func<bool> IsNeeded { get; init; } = static () => true;

    public override TutorialStepType GetStepType() => TutorialStepType.ClickButton;
    public override bool IsValidForStart() => IsNeeded();

    /// <summary>Closes what is open; there may be nothing to close.</summary>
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

/// <summary>The hero's ultimate, in a battle that waits for it.</summary>
sealed class UltimateButtonPress(int unitId) : PointingStep($"battle.ultimate:{unitId}")
{
    public override TutorialStepType GetStepType() => TutorialStepType.UltimateButtonPress;

    /// <summary>Whoever has fallen meanwhile has no button any more.</summary>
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

/// <summary>A hero is carried from one place of the field to another.</summary>
sealed class DragHeroInArmySetup(int fromSector, int toSector) : PointingStep($"tactics.sector:{fromSector}")
{
    public int FromSector => fromSector;
    public int ToSector => toSector;

    public override TutorialStepType GetStepType() => TutorialStepType.DragHeroInArmySetup;

    protected override void Point(SceneObject item) => TutorialPage.Instance.DragHand(() => TutorialTargets.AreaOf(item),
        () => TutorialTargets.Find($"tactics.sector:{toSector}") is { } to ? TutorialTargets.AreaOf(to) : null);
}
