namespace Tyrmoria.Battle;

/// <summary>Waits until all units are on the field, and a few frames more so that their views show them there.</summary>
public sealed class StageLoadingUnitsSystem(Contexts contexts) : IExecuteSystem
{
    const int FramesToSettle = 5;

    int _framesDelay;

    public void Execute()
    {
        if (contexts.gameState.state.Value != BattleState.StageLoadingUnits) return;
        if (_framesDelay > 0)
        {
            if (--_framesDelay == 0)
                contexts.gameState.ReplaceStateToChange(contexts.gameState.isBattleStarted ? BattleState.StagePreloadingAssets : BattleState.TacticsSetup);
            return;
        }
        GroupsComponent groups = contexts.meta.groups.value;
        if (contexts.spawn.Count > 0 || !HaveViews(groups.PlayerUnits) || !HaveViews(groups.EnemyUnits)) return;
        _framesDelay = FramesToSettle;
        if (contexts.meta.missionConfig.value.Mode() == BattleMode.Dungeon) contexts.meta.services.value.Game.SaveGameState(contexts);
    }

    static bool HaveViews(Group<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
            if (!unit.hasView) return false;
        return true;
    }
}
