using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Switches the battle between normal and double speed.</summary>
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
        if (!CanChange) return;
        game.isSpeedUpSimulation = !game.isSpeedUpSimulation;
        m_Host.IsBattleSpeedUpped = game.isSpeedUpSimulation;
        // During a pause listeners are told only when the fight goes on.
        Refresh();
    }

    bool CanChange => m_Contexts.gameState is
        { hasState: true, state.Value: BattleState.StagePrepareToStart or BattleState.StageStart or BattleState.StageInProgress };

    public void OnAnySpeedUpSimulation(GameStateEntity entity) => Refresh();
    public void OnAnySpeedUpSimulationRemoved(GameStateEntity entity) => Refresh();

    void Refresh()
    {
        // The last blow is always shown at normal speed, which doesn't change the speed of the next fight.
        bool isFast = CanChange ? m_Contexts.gameState.isSpeedUpSimulation : m_Host.IsBattleSpeedUpped;
        Home.Style = isFast ? ButtonStyle.Pay : ButtonStyle.Quiet;
        Home.Text = isFast ? "×2" : "×1";
    }
}
