using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Waits for an event in one scene. It happens by itself, or by any action of the player.</summary>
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

    /// <summary>The player can return to the castle from any scene, but can't enter a battle from any scene.</summary>
    public override bool CanEndIn(string opened) => opened == scene || scene == SceneNames.Castle;
}

/// <summary>Waits until the hero can cast its ultimate, or has died.</summary>
sealed class UnitHasFullMana(int unitId) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.UnitFullMana;
    public override bool IsCompleted() => BattleLessons.Unit(unitId) is not { } unit || unit.HasManaForUltimate();
}

/// <summary>Locks all input while the building is being repaired.</summary>
sealed class RepairBaseBuilding(Func<bool> isRepaired) : TutorialStepBase
{
    public override TutorialStepType GetStepType() => TutorialStepType.RepairBaseBuilding;
    public override bool IsCompleted() => isRepaired();
    protected override void Start() => TutorialManager.Instance.LockAllInput(true);
    protected override void End() => TutorialManager.Instance.LockAllInput(false);
}

/// <summary>Waits for the server's reply to the last press. It shows no loading indicator: a dialog that waits for long shows its own.</summary>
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
