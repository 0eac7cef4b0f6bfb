using System.Globalization;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>
/// The controls around a battle. It follows the battle as a listener and acts on it only by inputs and by the switches of
/// the game's state; the battle never calls it.
/// </summary>
sealed class BattleHud : Behaviour, IStateListener, IGameStateStageTimeListener, IAnyGameOverListener, IAnyGameOverRemovedListener
{
    [FromLayout] StageSplash m_StageSplashImage = null!;
    [FromLayout] Widget m_Container = null!;
    [FromLayout] StageCounter m_StageCounterText = null!;
    [FromLayout] Counter m_StageTimerText = null!;
    [FromLayout] Widget m_StageTutorialTimerText = null!;
    [FromLayout] BattleSpeedButton m_BattleSpeedButton = null!;
    [FromLayout] PvpIntro m_PvpIntro = null!;
    [FromLayout] UltimateButtons m_UltimateButtons = null!;
    [FromLayout] AutoBattleButton m_AutoBattleButton = null!;
    [FromLayout] ButtonHealthBars m_HealthBarsButton = null!;
    [FromLayout] WorldBossHud m_WorldBossHud = null!;
    [FromLayout] SiegeHud m_SiegeHud = null!;

    Contexts _contexts = null!;
    int m_LastTimerValue = -1;

    static IBattleHost Host => BattleControllerBehaviour.Host;

    /// <summary>Makes it; it belongs to the scene's interface.</summary>
    public static BattleHud Create(Node scene) => Layouts.Create<BattleHud>(scene) ?? throw new InvalidOperationException("The layout BattleHud.xml is missing");

    public WorldBossHud WorldBossHud => m_WorldBossHud;

    /// <summary>The picture between two stages still covers the field.</summary>
    public bool IsSplashVisible => m_StageSplashImage.IsCovering;

    public void Initialize(Contexts contexts)
    {
        _contexts = contexts;
        m_LastTimerValue = -1;
        Object.SetActive(true);
        m_BattleSpeedButton.Initialize(contexts, Host);
        ShowSplashImage();
        m_Container.SetActive(true);
        m_PvpIntro.Hide();
        m_StageCounterText.Hide();
        m_UltimateButtons.Initialize(contexts, Host);
        m_AutoBattleButton.Initialize(contexts, Host);
        m_HealthBarsButton.Initialize(contexts);
        m_SiegeHud.Initialize(contexts);
        m_SiegeHud.Hide();
        m_WorldBossHud.Hide();
        m_StageTimerText.SetActive(!contexts.gameState.isTutorial);
        m_StageTutorialTimerText.SetActive(contexts.gameState.isTutorial);

        contexts.gameState.stateEntity!.AddStateListener(this);
        contexts.gameState.stageTimeEntity!.AddGameStateStageTimeListener(this);
        contexts.gameState.stateEntity.AddAnyGameOverListener(this);
        contexts.gameState.stateEntity.AddAnyGameOverRemovedListener(this);
        OnStageTime(contexts.gameState.stageTimeEntity, contexts.gameState.stageTime.Value);
    }

    /// <summary>Covers the field at once: the battle is being left.</summary>
    public void ShowSplashImage() => m_StageSplashImage.Cover();

    public void OnState(GameStateEntity entity, BattleState value)
    {
        switch (value)
        {
            case BattleState.TacticsSetup:
                m_Container.SetActive(false);
                m_StageSplashImage.Cover();
                m_StageSplashImage.FadeFrom(Host.OnTacticsEntered);
                break;
            case BattleState.StagePrepareToStart:
                m_Container.SetActive(true);
                BeginStage();
                break;
            case BattleState.PrepareToRestart or BattleState.StagePrepareToClear:
                m_StageSplashImage.FadeTo();
                break;
        }
    }

    void BeginStage()
    {
        BattleMode mode = _contexts.meta.missionConfig.value.Mode();
        // From the tactics screen the field is in view already.
        float wait = 0;
        if (_contexts.gameState.lastState.Value == BattleState.TacticsExit) m_StageSplashImage.Uncover();
        else
        {
            m_StageSplashImage.Cover();
            m_StageSplashImage.FadeFrom();
            wait = StageSplash.FadeFromSeconds;
        }

        if (mode is BattleMode.Pvp or BattleMode.FriendPvP)
        {
            string? opponent = (_contexts.meta.missionConfig.value as PvPMissionConfig)?.OpponentInfo.Name;
            m_PvpIntro.Play(_contexts.meta.services.value.Game.GetPlayerName(), opponent ?? "", wait);
            return;
        }
        if (mode == BattleMode.Siege) m_SiegeHud.Show();
        StageComponent stage = _contexts.gameState.stage;
        if (mode != BattleMode.DebugUnitsPreview) m_StageCounterText.Play(Localization.Format("battle_stage_num", stage.Current, stage.Max), wait);
    }

    public void OnStageTime(GameStateEntity entity, float value)
    {
        int seconds = (int)MathF.Ceiling(value);
        if (seconds == m_LastTimerValue) return;
        m_LastTimerValue = seconds;
        m_StageTimerText.Text = seconds.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>After the end no button reacts any more.</summary>
    public void OnAnyGameOver(GameStateEntity entity, bool victory) => ((Canvas)Object).TakesInput = false;

    public void OnAnyGameOverRemoved(GameStateEntity entity) => ((Canvas)Object).TakesInput = true;

    public void OnClickSettings()
    {
        if (_contexts.gameState.state.Value == BattleState.StageInProgress) ShowPause();
    }

    public void ShowPause() => UIManager.Instance?.ShowDialog(typeof(CombatSettingsDialog));
    public void HidePause() => UIManager.Instance?.HideDialog(typeof(CombatSettingsDialog));
}
