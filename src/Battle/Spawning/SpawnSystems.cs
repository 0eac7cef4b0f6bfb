namespace Tyrmoria.Battle;

/// <summary>Turns spawn requests into units, in the states in which units may appear.</summary>
public sealed class SpawnSystems : Feature
{
    readonly Contexts _contexts;

    public SpawnSystems(Contexts contexts) : base("Spawn Systems")
    {
        _contexts = contexts;
        Add(new SpawnPreloadSystem(contexts));
        Add(new UnitSpawnSystem(contexts));
        Add(new UnitPlaceInFieldSystem(contexts));
    }

    public override void Execute()
    {
        if (_contexts.gameState.state.Value is BattleState.StageLoadingUnits or BattleState.TacticsSetup or BattleState.StageInProgress)
            base.Execute();
    }
}
