using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Something that happens by itself, or by whatever the player likes to do, in one scene.</summary>
sealed class WaitFor(TutorialStepType what, string scene) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => what;
    public override bool CanEndIn(string opened) => opened == scene;
}

sealed class EnterScene(string scene) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.EnterScene;
    public override bool IsValidForStart() => Scenes.ActiveName != scene;
    public override bool IsCompleted() => Scenes.ActiveName == scene;

    /// <summary>The way home is always open, the way into a battle isn't.</summary>
    public override bool CanEndIn(string opened) => opened == scene || scene == SceneNames.Castle;
}

/// <summary>A hero may cast its ultimate, or will never do so again.</summary>
sealed class UnitHasFullMana(int unitId) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.UnitFullMana;
    public override bool IsCompleted() => BattleLessons.Unit(unitId) is not { } unit || unit.HasManaForUltimate();
}

/// <summary>All input rests while the building is put up again.</summary>
sealed class RepairBaseBuilding(Func<bool> isRepaired) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.RepairBaseBuilding;
    public override bool IsCompleted() => isRepaired();
    protected override void Start() => TutorialManager.Instance.LockAllInput(true);
    protected override void End() => TutorialManager.Instance.LockAllInput(false);
}

/// <summary>Waits for the server's word on what was just pressed. Whoever takes too long for that shows it himself.</summary>
sealed class HearReply : TutorialStepBase
{
    static bool IsWaiting => RequestsManager.Instance.HasAnyOrderedRequests();

    Routine? m_Wait;

    public override TutorialStepType GetStepType() => TutorialStepType.ClickButton;
    public override bool IsValidForStart() => IsWaiting;
    public override bool IsCompleted() => !IsWaiting;
    protected override void Start() => m_Wait = TutorialManager.Instance.StartRoutine(Wait());
    protected override void End() => m_Wait?.Stop();

    static IEnumerator Wait()
    {
        yield return Core.Wait.While(static () => IsWaiting);
        TutorialManager.Instance.UpdateStep(TutorialStepType.ClickButton);
    }
}
