using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The connection between lessons and battles.</summary>
static class BattleLessons
{
    static Contexts? Battle => UIManager.Instance?.BattleContexts;

    /// <summary>Call this before anything of a battle begins, also before the next battle of the same scene, because the lesson may be over by then.</summary>
    public static void Prepare(Contexts contexts)
    {
        TutorialStage? stage = TutorialManager.Instance.GetActiveStage();
        contexts.gameState.isTutorial = stage is { ProtectsBattles: true };
        contexts.gameState.isBattleStarted = stage is { SkipsTactics: true };
    }

    /// <summary>Whether a hero may be dragged away from this sector. While a lesson teaches one move, only that one is allowed.</summary>
    public static bool MayDragFrom(int sector) => !TutorialManager.Instance.IsActive() || Move is { } move && move.FromSector == sector;

    /// <summary>
    /// Whether a hero may be dropped on this sector. If a lesson waits for a move, only its sector is allowed, and the drop completes the lesson's step.
    /// </summary>
    public static bool MayDropOn(int? sector)
    {
        if (Move is not { } move) return true;
        if (move.ToSector != sector) return false;
        TutorialManager.Instance.UpdateStep(TutorialStepType.DragHeroInArmySetup);
        return true;
    }

    /// <summary>The sector of the hero whom a lesson wants the player to move, or null.</summary>
    public static SpawnSectorEntity? HeroToMove =>
        Move is { } move ? Battle?.spawnSector.GetEntities([]).Find(sector => sector.sectorIndex.Value == move.FromSector) : null;

    static DragHeroInArmySetup? Move => TutorialManager.Instance.GetActiveStage()?.GetActiveStep() as DragHeroInArmySetup;

    /// <summary>The unit with this id if it is still alive, otherwise null.</summary>
    public static UnitEntity? Unit(int id) => Battle?.unit.GetEntityWithId(id) is { } unit && unit.IsAlive() ? unit : null;

    /// <summary>The player's fighter that was made from this unit of the balance.</summary>
    public static UnitEntity? Find(string unitId) =>
        Battle?.meta.groups.value.PlayerLiveUnits.GetEntities([]).Find(unit => unit.unitInfo.Data.Id == unitId);

    /// <summary>
    /// Pauses the battle or lets it go on. Before the fight it is never paused, so that a hero who was sent to a sector can walk there during a dialogue.
    /// </summary>
    public static void Pause(bool isPaused) => Battle?.gameState.isPause = isPaused && Battle.gameState.state.Value != BattleState.TacticsSetup;
}
