namespace Tyrmoria.Battle;

/// <summary>Systems that run only while the units fight.</summary>
public sealed class GameSystems(Contexts contexts, string name) : Feature(name)
{
    public override void Execute()
    {
        if (contexts.gameState.state.Value == BattleState.StageInProgress) base.Execute();
    }
}
