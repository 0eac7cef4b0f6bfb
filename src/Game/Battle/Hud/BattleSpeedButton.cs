using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The battle at its own speed or at twice that.</summary>
sealed class BattleSpeedButton : BehaviourOn<Button>, IAnySpeedUpSimulationListener, IAnySpeedUpSimulationRemovedListener
{
    Contexts m_Contexts = null!;
    IBattleHost m_Host = null!;

    public void Initialize(Contexts contexts, IBattleHost host)
    {
        (m_Contexts, m_Host) = (contexts, host);
        Refresh();
        contexts.gameState.stateEntity!.AddAnySpeedUpSimulationListener(this);
        contexts.gameState.stateEntity.AddAnySpeedUpSimulationRemovedListener(this);
    }

    public void OnClick()
    {
        GameStateContext game = m_Contexts.gameState;
        if (game.state.Value is not (BattleState.StagePrepareToStart or BattleState.StageStart or BattleState.StageInProgress)) return;
        game.isSpeedUpSimulation = !game.isSpeedUpSimulation;
        m_Host.IsBattleSpeedUpped = game.isSpeedUpSimulation;
        // In the pause nobody is told of it before the fight goes on.
        Refresh();
    }

    public void OnAnySpeedUpSimulation(GameStateEntity entity) => Refresh();
    public void OnAnySpeedUpSimulationRemoved(GameStateEntity entity) => Refresh();

    void Refresh()
    {
        bool isFast = m_Contexts.gameState.isSpeedUpSimulation;
        Home.Style = isFast ? ButtonStyle.Pay : ButtonStyle.Quiet;
        Home.Text = isFast ? "×2" : "×1";
    }
}
