using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Every change of scene: nothing can be pressed any more, what was ordered reaches the server, then it opens.</summary>
public sealed partial class UIManager
{
    bool m_IsLoadingNewScene;
    Routine? m_SceneLoadingRoutine;

    /// <summary>Until it has cleared itself away it knows where it leads.</summary>
    Contexts? m_LeftBattle;

    /// <summary>Where the last battle was begun, and so where it leads back to.</summary>
    public static string? BeforeBattleLastSceneName { get; private set; }

    /// <summary>A second call on the way changes nothing. Out of a battle it leads when that has been cleared away.</summary>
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
            // It may be a hero of another account by then, or a dungeon of older rules.
            CastleCanvas.SetActiveDialog(null);
            Map.ClearMapFocusCache();
            BeforeBattleLastSceneName = null;
        }
        else if (RequestsManager.Instance.HasAnyOrderedRequests())
        {
            ShowGlobalLoadingIndicator();
            // One that fails leads to the error panel, which sends it again or starts the game anew.
            yield return Wait.While(RequestsManager.Instance.HasAnyOrderedRequests);
            HideGlobalLoadingIndicator();
        }
        SceneLoader.Open(sceneName);
    }

    /// <summary>Begins the game anew, whatever is under way.</summary>
    public void RestartGame()
    {
        m_SceneLoadingRoutine?.Stop();
        m_SceneLoadingRoutine = null;
        m_IsLoadingNewScene = false;
        LocalGameState.SessionCounter++;
        LoadScene(SceneNames.Loading);
    }

    /// <summary>Back to where the battle was begun, and there to what it was begun from.</summary>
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
