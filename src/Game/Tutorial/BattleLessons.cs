using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>What lessons and battles tell each other.</summary>
static class BattleLessons
{
    static Contexts? Battle => UIManager.Instance?.BattleContexts;

    /// <summary>Before anything of the battle has begun; also of the next one in the same scene, when the lesson may be over.</summary>
    public static void Prepare(Contexts contexts)
    {
        TutorialStage? stage = TutorialManager.Instance.GetActiveStage();
        contexts.gameState.isTutorial = stage is { ProtectsBattles: true };
        contexts.gameState.isBattleStarted = stage is { SkipsTactics: true };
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

    /// <summary>Where the hero stands whom a lesson wants to see elsewhere.</summary>
    public static SpawnSectorEntity? HeroToMove =>
        Move is { } move ? Battle?.spawnSector.GetEntities([]).Find(sector => sector.sectorIndex.Value == move.FromSector) : null;

    static DragHeroInArmySetup? Move => TutorialManager.Instance.GetActiveStage()?.GetActiveStep() as DragHeroInArmySetup;

    /// <summary>Whoever still stands; none when the battle or the fighter is gone.</summary>
    public static UnitEntity? Unit(int id) => Battle?.unit.GetEntityWithId(id) is { } unit && unit.IsAlive() ? unit : null;

    /// <summary>The player's fighter that was made from this unit of the balance.</summary>
    public static UnitEntity? Find(string unitId) =>
        Battle?.meta.groups.value.PlayerLiveUnits.GetEntities([]).Find(unit => unit.unitInfo.Data.Id == unitId);

    /// <summary>Before the fight nothing has to wait, and whoever was sent to a place goes there while somebody speaks.</summary>
    public static void Pause(bool isPaused) => Battle?.gameState.isPause = isPaused && Battle.gameState.state.Value != BattleState.TacticsSetup;
}
