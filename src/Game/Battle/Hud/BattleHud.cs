using System.Globalization;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// The controls around a battle. The HUD follows the battle as a listener and changes it
/// only through inputs and the flags of the game's state; the battle never calls the HUD.
/// </summary>
sealed partial class BattleHud : Behaviour, IStateListener, IGameStateStageTimeListener, IAnyGameOverListener, IAnyGameOverRemovedListener
{
    [FromLayout] StageSplash StageSplashImage = null!;
    [FromLayout] Widget Container = null!;
    [FromLayout] StageCounter StageCounterText = null!;
    [FromLayout] Counter StageTimerText = null!;
    [FromLayout] Widget StageTutorialTimerText = null!;
    [FromLayout] BattleSpeedButton BattleSpeedButton = null!;
    [FromLayout] ArenaIntro m_ArenaIntro = null!;
    [FromLayout] UltimateButtons UltimateButtons = null!;
    [FromLayout] AutoBattleButton AutoBattleButton = null!;
    [FromLayout] ButtonHealthBars HealthBarsButton = null!;
    [FromLayout] SiegeHud SiegeHud = null!;
    [FromLayout] Button m_SettingsButton = null!;

    /// <summary>The bars of the boss in a world boss battle.</summary>
    [FromLayout] public WorldBossHud WorldBossHud = null!;

    Contexts m_Contexts = null!;
    int m_LastTimerValue = -1;

    static IBattleHost Host => BattleControllerBehaviour.Host;
    static CombatSettingsDialog? Pause => UIManager.Instance?.GetDialog<CombatSettingsDialog>();

    /// <summary>Creates the HUD as a part of the scene's interface.</summary>
    public static BattleHud Create(Node scene) =>
        (BattleHud?)Layouts.CreateScreen(typeof(BattleHud), scene) ?? throw new InvalidOperationException("The layout BattleHud.xml is missing");

    /// <summary>The dark splash between two stages still covers the field.</summary>
    public bool IsSplashVisible => StageSplashImage.IsCovering;

    public void Initialize(Contexts contexts)
    {
        m_Contexts = contexts;
        m_LastTimerValue = -1;
        Object.SetActive(true);
        BattleSpeedButton.Initialize(contexts, Host);
        ShowSplashImage();
        Container.SetActive(true);
        m_ArenaIntro.Hide();
        StageCounterText.Hide();
        UltimateButtons.Initialize(contexts, Host);
        AutoBattleButton.Initialize(contexts, Host);
        HealthBarsButton.Initialize(contexts);
        bool canPause = BattleLogic.IsPauseAvailable(contexts);
        m_SettingsButton.Icon = canPause ? "i_pause" : "i_settings";
        m_SettingsButton.Tip = Localization.Get(canPause ? "battle_pause" : "settings_title");
        SiegeHud.Initialize(contexts);
        SiegeHud.Hide();
        WorldBossHud.Hide();
        AdaptToLesson();

        contexts.gameState.stateEntity!.AddStateListener(this);
        contexts.gameState.stageTimeEntity!.AddGameStateStageTimeListener(this);
        contexts.gameState.stateEntity.AddAnyGameOverListener(this);
        contexts.gameState.stateEntity.AddAnyGameOverRemovedListener(this);
        OnStageTime(contexts.gameState.stageTimeEntity, contexts.gameState.stageTime.Value);
    }

    /// <summary>In a lesson the time is unlimited, and ultimates wait for the player to press them.</summary>
    void AdaptToLesson()
    {
        bool isLesson = m_Contexts.gameState.isTutorial;
        StageTimerText.SetActive(!isLesson);
        StageTutorialTimerText.SetActive(isLesson);
        // Also hidden in a battle that the active lesson hasn't asked for.
        AutoBattleButton.Object.SetActive(!isLesson && !Host.IsTutorialActive);
    }

    /// <summary>Covers the field at once, because the battle is being left.</summary>
    public void ShowSplashImage() => StageSplashImage.Cover();

    public void OnState(GameStateEntity entity, BattleState value)
    {
        switch (value)
        {
            case BattleState.TacticsSetup:
                AdaptToLesson();
                Container.SetActive(false);
                StageSplashImage.Cover();
                StageSplashImage.FadeFrom(Host.OnTacticsEntered);
                break;
            case BattleState.StagePrepareToStart:
                Container.SetActive(true);
                BeginStage();
                break;
            case BattleState.StageInProgress when Pause is { } pause && pause.IsShown():
                pause.StopFight();
                break;
            case BattleState.PrepareToRestart or BattleState.StagePrepareToClear:
                StageSplashImage.FadeTo();
                break;
        }
    }

    void BeginStage()
    {
        BattleMode mode = m_Contexts.meta.missionConfig.value.Mode();
        // After the tactics screen the field is already visible.
        float wait = 0;
        if (m_Contexts.gameState.lastState.Value == BattleState.TacticsExit) StageSplashImage.Uncover();
        else
        {
            StageSplashImage.Cover();
            StageSplashImage.FadeFrom();
            wait = StageSplash.FadeFromSeconds;
        }

        if (mode is BattleMode.Pvp or BattleMode.FriendPvP)
        {
            string? opponent = (m_Contexts.meta.missionConfig.value as PvPMissionConfig)?.OpponentInfo.Name;
            m_ArenaIntro.Play(m_Contexts.meta.services.value.Game.GetPlayerName(), opponent ?? "", wait);
            return;
        }
        if (mode == BattleMode.Siege) SiegeHud.Show();
        StageComponent stage = m_Contexts.gameState.stage;
        if (mode != BattleMode.DebugUnitsPreview) StageCounterText.Play(Localization.Format("battle_stage_num", stage.Current, stage.Max), wait);
    }

    public void OnStageTime(GameStateEntity entity, float value)
    {
        // The time that the window was minimised may be longer than what was left.
        int seconds = (int)MathF.Ceiling(MathF.Max(0, value));
        if (seconds == m_LastTimerValue) return;
        m_LastTimerValue = seconds;
        StageTimerText.Text = seconds.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>After the end of the battle the buttons take no input.</summary>
    public void OnAnyGameOver(GameStateEntity entity, bool victory)
    {
        ((Canvas)Object).TakesInput = false;
        HidePause();
    }

    public void OnAnyGameOverRemoved(GameStateEntity entity) => ((Canvas)Object).TakesInput = true;

    public void OnClickSettings()
    {
        if (Pause?.IsShown() == true) Pause.GoBack();
        else ShowPause();
    }

    public void ShowPause() => UIManager.Instance?.ShowDialog(typeof(CombatSettingsDialog));

    /// <summary>Keeps the HUD above the shade of the pause dialog: a player who pauses to think presses the portraits during the pause.</summary>
    [Listens(typeof(CombatSettingsDialog), nameof(CombatSettingsDialog.Toggled))]
    void StandBelow(CombatSettingsDialog pause)
    {
        ((Canvas)Object).SortingOrder = pause.IsShown() ? pause.SortingOrder - 1 : 0;
        StageSplashImage.Lift(pause.IsShown());
    }

    public void HidePause() => UIManager.Instance?.HideDialog(typeof(CombatSettingsDialog));
}
