using Tyrmoria.Battle;
using Tyrmoria.Client;

namespace Tyrmoria.Game;

/// <summary>What lessons and battles tell each other.</summary>
static class BattleLessons
{
    static Contexts? Battle => UIManager.Instance?.BattleContexts;

    /// <summary>Before anything of the battle has begun.</summary>
    public static void Prepare(Contexts contexts)
    {
        if (TutorialManager.Instance.GetActiveStage() is not { } stage) return;
        contexts.gameState.isTutorial = stage.ProtectsBattles;
        contexts.gameState.isBattleStarted = stage.SkipsTactics;
    }

    /// <summary>The only drag that is possible now, from sector to sector; none: the player does as he likes.</summary>
    public static (int From, int To)? Drag =>
        TutorialManager.Instance.GetActiveStage()?.GetActiveStep() is DragHeroInArmySetup drag ? (drag.FromSector, drag.ToSector) : null;

    public static bool MayDragFrom(int sector) => !TutorialManager.Instance.IsActive() || Drag?.From == sector;

    /// <summary>Tells the lesson of the drop that it waits for. Any other one leads back.</summary>
    public static bool MayDropOn(int? sector)
    {
        if (Drag is not { } drag) return true;
        if (drag.To != sector) return false;
        TutorialManager.Instance.UpdateStep(TutorialStepType.DragHeroInArmySetup);
        return true;
    }

    /// <summary>Whoever still stands; none when the battle or the fighter is gone.</summary>
    public static UnitEntity? Unit(int id) => Battle?.unit.GetEntityWithId(id) is { } unit && unit.IsAlive() ? unit : null;

    /// <summary>The player's fighter that was made from this unit of the balance.</summary>
    public static UnitEntity? Find(string unitId) =>
        Battle?.meta.groups.value.PlayerLiveUnits.GetEntities([]).Find(unit => unit.unitInfo.Data.Id == unitId);

    public static void Pause(bool isPaused) => Battle?.gameState.isPause = isPaused;
}
