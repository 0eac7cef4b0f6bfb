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
}
