using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Milestones of the campaign, taken one after the other.</summary>
static class ProgressActions
{
    [Answers("MAP.PROGRESS.REWARD")]
    public static JsonObject Take(ActionContext context)
    {
        string mission = context.Payload.Text("mission_id");
        MissionDifficulty difficulty = (MissionDifficulty)context.Payload.Int("difficulty", 0, (int)MissionDifficulty.Count - 1);
        GameProgressData milestone = GameProgressDataStorage.Instance.GetProgressRewards(difficulty).Find(step => step.MissionData?.Id == mission)
            ?? throw RefusedException.NotUnderstood("there is no such milestone");
        if (!milestone.IsAvailableToClaimReward(difficulty, context.Player.Campaign)) throw RefusedException.OutOfStep("another milestone comes first");
        context.Player.Campaign.Missions[mission][(int)difficulty] = true;

        JsonObject reply = [];
        if (milestone.GetRewardsForDifficulty(difficulty) is not { } given) return reply;
        if (LootboxesDataStorage.Instance.GetById(given.m_LootboxId) is { } chest)
        {
            Reward content = new();
            LootRoll.Open(chest, content, context.Dice);
            reply["lootbox"] = content.Give(context.Player);
        }
        // The client knows the material and books it by itself; only a hero has to be told.
        if (MaterialsDataStorage.Instance.GetById(given.m_MaterialId) is { } material)
        {
            Reward extra = new();
            extra.Add(material, given.m_MaterialAmount);
            JsonObject told = extra.Give(context.Player);
            if (told["heroes"] is JsonArray { Count: > 0 } heroes)
                reply["soul"] = new JsonObject { ["heroes"] = heroes.DeepClone(), ["equipment"] = new JsonArray() };
        }
        return reply;
    }
}
