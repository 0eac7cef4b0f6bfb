using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Changes the scene: locks the input, waits until the pending requests have reached the server, and opens the new scene.</summary>
public sealed partial class UIManager
{
    bool m_IsLoadingNewScene;
    Routine? m_SceneLoadingRoutine;

    /// <summary>The battle that the player is leaving. Until it is cleared away, it knows which scene follows.</summary>
    Contexts? m_LeftBattle;

    /// <summary>The scene in which the last battle was begun, and to which it returns.</summary>
    public static string? BeforeBattleLastSceneName { get; private set; }

    /// <summary>Changes the scene. A second call during the change has no effect. A battle is cleared away before the next scene opens.</summary>
    public void LoadScene(string sceneName)
    {
        if (m_IsLoadingNewScene) return;
        if (!Scenes.IsKnown(sceneName))
        {
            Log.Error($"There is no scene '{sceneName}' to go to");
            return;
        }
        if (m_LeftBattle is { gameState.hasExit: true } left)
        {
            if (sceneName == SceneNames.Loading) left.gameState.ReplaceExit(sceneName);
            return;
        }
        ShowGlobalLockPanel();
        if (BattleContexts is { } battle)
        {
            battle.gameState.ReplaceExit(sceneName);
            m_LeftBattle = battle;
            BattleContexts = null;
            CloseAllDialogs();
            return;
        }
        m_IsLoadingNewScene = true;
        ChatHttpManager.Instance.StopListeningChatsInBackground(waitForNewMessages: false);
        if (sceneName == SceneNames.Battle) BeforeBattleLastSceneName = Scenes.ActiveName;
        m_SceneLoadingRoutine = StartRoutine(Move(sceneName));
    }

    IEnumerator Move(string sceneName)
    {
        if (sceneName == SceneNames.Loading)
        {
            yield return Wait.EndOfFrame;
            SceneLoader.ResetLoader();
            RequestsManager.Instance.StopAndReset();
            CriticalErrorPanel.LastActiveError = null;
            // Forget which screens were to open: after the restart the player may have another account or a new balance.
            CastleCanvas.SetActiveDialog(null);
            Map.ClearMapFocusCache();
            BeforeBattleLastSceneName = null;
        }
        else if (RequestsManager.Instance.HasAnyOrderedRequests())
        {
            ShowGlobalLoadingIndicator();
            // A request that fails leads to the error panel, which retries it or restarts the game.
            yield return Wait.While(RequestsManager.Instance.HasAnyOrderedRequests);
            HideGlobalLoadingIndicator();
        }
        SceneLoader.Open(sceneName);
    }

    /// <summary>Restarts the game, even while a scene is changing.</summary>
    public void RestartGame()
    {
        m_SceneLoadingRoutine?.Stop();
        m_SceneLoadingRoutine = null;
        m_IsLoadingNewScene = false;
        LocalGameState.SessionCounter++;
        LoadScene(SceneNames.Loading);
    }

    /// <summary>Returns to the scene in which the battle was begun, and opens the screen from which it was begun.</summary>
    public void ReturnOnPreviousSceneAfterBattle()
    {
        IMissionConfig? mission = BattleContexts?.meta.missionConfig.value;
        SiegeMissionConfig? siege = mission as SiegeMissionConfig;
        string? find = ((mission as ScoutMissionConfig)?.Info as ScoutMissionInfo)?.m_Id,
            boss = ((mission as WorldBossMissionConfig)?.Info as WorldBossMissionInfo)?.Id;
        Map.ClearMapFocusCache();
        if (BeforeBattleLastSceneName == SceneNames.Map)
        {
            Map.MissionToFocus = find ?? boss;
            if (siege is not null) (Map.EpisodeToFocus, Map.NeedToShowStartSiegeDialog) = (siege.SiegeEpisodeId, true);
            LoadScene(SceneNames.Map);
            return;
        }
        if (mission is CampaignMissionConfig) CastleCanvas.SetActiveDialog("Campaign");
        else if (mission is TowerMissionConfig floor) CastleCanvas.SetActiveDialog("Tower", floor.Data);
        else if (mission is DungeonMissionConfig dungeon)
            CastleCanvas.SetActiveDialog(EndlessDungeonsListDialog.Screen, DungeonsDataStorage.Instance.GetById(dungeon.Data.DungeonId));
        else if (find is not null) CastleCanvas.SetActiveDialog(ScoutMissionDialog.Screen, find);
        else if (boss is not null) CastleCanvas.SetActiveDialog(WorldBossMissionDialog.Screen, boss);
        else if (siege is not null) CastleCanvas.SetActiveDialog(Map.StartSiegeScreen, EpisodesDataStorage.Instance.GetById(siege.SiegeEpisodeId));
        else if (mission?.Mode() is BattleMode.Pvp or BattleMode.DefenseTactics) CastleCanvas.SetActiveDialog(CastleDialog.Screen);
        LoadScene(SceneNames.Castle);
    }

    public static bool IsCastleOrMap() => Scenes.ActiveName is SceneNames.Castle or SceneNames.Map;
}
