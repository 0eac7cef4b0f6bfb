using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>How a battle reports to the server.</summary>
public sealed class EngineServerApiService : IServerApiService
{
    public void SendEndBattleRequest(Contexts contexts) => BattleKind.Of(contexts.meta.missionConfig.value).End(new BattleEnd(contexts));

    /// <summary>A lesson should never be lost. If it is, it counts as won, and the developers get a report.</summary>
    public void LogTutorialLose(Contexts contexts)
    {
        IMissionConfig mission = contexts.meta.missionConfig.value;
        GameStateContext game = contexts.gameState;
        string data = $"mode = {mission.Mode()}, ";
        if (mission is CampaignMissionConfig campaign) data += $"mission_id = {campaign.Data.Id}, difficulty = {campaign.Difficulty}, ";
        GameError error = new(GameErrorCode.BM_TUTORIAL_LOSE);
        error.SetUserData($"{data}stage = {game.stage.Current} / {game.stage.Max}");
        RequestsManager.Instance.LogError(error);
    }
}
