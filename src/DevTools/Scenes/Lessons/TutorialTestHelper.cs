using System.Text.Json.Nodes;

namespace Tyrmoria.DevTools;

/// <summary>Reports stages of lessons as the lessons do, with the actions that a player would have taken in them.</summary>
static class TutorialTestHelper
{
    /// <param name="answered">called with the reply of each action</param>
    public static void Report(TutorialGroupType group, JsonArray? actions, Action<JsonObject[]>? answered, Action callback) =>
        GameRequest.TutorialCompleteStage(group, actions, reply =>
        {
            answered?.Invoke([.. reply["response"]?.AsArray().OfType<JsonObject>() ?? []]);
            callback();
        });

    public static void CompleteMissionStage(TutorialGroupType group, MissionData? mission, Action callback, MissionDifficulty difficulty)
    {
        if (mission is null)
        {
            Report(group, null, null, callback);
            return;
        }
        // The game begins in the middle of the first battle; all others have to be started on the server.
        if (mission.GetMissionNumber() > 1) CampaignBattles.Start(mission, difficulty, null);
        Report(group, [GameRequest.CreateMissionWinPostBody(mission.Id, difficulty, mission.GetStagesAmount(difficulty))], replies =>
        {
            if (replies.Length > 0) CampaignBattles.BookVictory(mission, difficulty, replies[^1]);
            else Log.Error("cannot read tutorial victory response!");
        }, callback);
    }
}
