using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The battle at its own speed or at twice that.</summary>
sealed class BattleSpeedButton : BehaviourOn<Button>, IAnySpeedUpSimulationListener, IAnySpeedUpSimulationRemovedListener
{
    Contexts _contexts = null!;
    IBattleHost m_Host = null!;

    public void Initialize(Contexts contexts, IBattleHost host)
    {
        (_contexts, m_Host) = (contexts, host);
        Refresh();
        contexts.gameState.stateEntity!.AddAnySpeedUpSimulationListener(this);
        contexts.gameState.stateEntity.AddAnySpeedUpSimulationRemovedListener(this);
    }

    public void OnClick()
    {
        GameStateContext game = _contexts.gameState;
        if (game.state.Value is not (BattleState.StagePrepareToStart or BattleState.StageStart or BattleState.StageInProgress)) return;
        game.isSpeedUpSimulation = !game.isSpeedUpSimulation;
        m_Host.IsBattleSpeedUpped = game.isSpeedUpSimulation;
    }

    public void OnAnySpeedUpSimulation(GameStateEntity entity) => Refresh();
    public void OnAnySpeedUpSimulationRemoved(GameStateEntity entity) => Refresh();

    void Refresh()
    {
        bool isFast = _contexts.gameState.isSpeedUpSimulation;
        Home.Style = isFast ? ButtonStyle.Pay : ButtonStyle.Quiet;
        Home.Text = isFast ? "×2" : "×1";
    }
}
