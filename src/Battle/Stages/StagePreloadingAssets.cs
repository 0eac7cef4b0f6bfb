namespace Tyrmoria.Battle;

/// <summary>Loads the assets of all units that may be summoned, because a fight doesn't wait for assets.</summary>
public sealed class StagePreloadingAssets(Contexts contexts) : StateSystem(contexts, BattleState.StagePreloadingAssets)
{
    readonly HashSet<string> _assets = [];

    protected override void Enter()
    {
        _assets.Clear();
        PreloadAssetsLogic.ParseSummons(Contexts, _assets);
        Contexts.meta.services.value.View.PreloadUnits(_assets, Loaded);
    }

    void Loaded()
    {
        _assets.Clear();
        // The player may have left or restarted the battle meanwhile.
        if (!Contexts.gameState.hasState || Contexts.gameState.state.Value != BattleState.StagePreloadingAssets) return;
        if (Contexts.gameState.isBattleStarted) StateChangeLogic.MoveToStagePrepareToStart(Contexts);
        else Contexts.gameState.ReplaceStateToChange(BattleState.TacticsSetup);
    }
}
