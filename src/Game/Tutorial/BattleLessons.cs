using Tyrmoria.Battle;
using Tyrmoria.Client;

namespace Tyrmoria.Game;

/// <summary>What lessons and battles tell each other. A battle's host hands it on.</summary>
static class BattleLessons
{
    /// <summary>Before anything of the battle has begun.</summary>
    public static void Prepare(Contexts contexts)
    {
        if (TutorialManager.Instance.GetActiveStage() is not { } stage) return;
        contexts.gameState.isTutorial = stage.ProtectsBattles;
        contexts.gameState.isBattleStarted = stage.SkipsTactics;
    }

    public static void Notify(TutorialEvent what)
    {
        if (what == TutorialEvent.BattleOver) TutorialManager.Instance.OnBattleWon();
        else TutorialManager.Instance.UpdateStep(what == TutorialEvent.StageStarted ? TutorialStepType.StageStart : TutorialStepType.UnitFullMana);
    }

    /// <summary>While a lesson teaches one move, only that one can be made.</summary>
    public static bool MayDragFrom(int sector) => !TutorialManager.Instance.IsActive() || Move is { } move && move.FromSector == sector;

    /// <summary>Tells the lesson of the drop that it waits for. Any other one leads back.</summary>
    public static bool MayDropOn(int? sector)
    {
        if (Move is not { } move) return true;
        if (move.ToSector != sector) return false;
        TutorialManager.Instance.UpdateStep(TutorialStepType.DragHeroInArmySetup);
        return true;
    }

    static IDragStep? Move => TutorialManager.Instance.GetActiveStage()?.GetActiveStep() as IDragStep;
}

/// <summary>A step that waits for a hero to be dragged from one place to another.</summary>
interface IDragStep
{
    int FromSector { get; }
    int ToSector { get; }
}
