using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What a victory may bring beside its reward: a chest that stays in the castle, and a token that the game exchanges at once for a little more.
/// </summary>
static class VictoryExtras
{
    static readonly Lazy<JsonObject> s_Rules = new(static () => ServerSource.Read("victories"));

    public static JsonObject Rules => s_Rules.Value;

    public static void Add(JsonObject reply, MissionData mission, MissionDifficulty difficulty, ActionContext context)
    {
        if (context.Player.CastleChests.Draw(mission, difficulty, context.Dice, context.Now) is { } chest) reply["lootbox"] = chest.Tell();
        bool hasBonus = context.Dice.NextDouble() < Rules.Part("bonus").Number("chance");
        context.Player.Campaign.BonusToken = hasBonus ? Guid.NewGuid().ToString("N") : null;
        if (hasBonus) reply["ad_token"] = context.Player.Campaign.BonusToken;
    }

    /// <summary>Gives the bonus of a victory, once for each token.</summary>
    [Answers("AD.VIDEO.MISSION.WATCHED")]
    public static JsonObject Claim(ActionContext context)
    {
        if (context.Player.Campaign.BonusToken is not { } token || context.Payload.Text("ad_token") != token)
            throw RefusedException.OutOfStep("nothing waits for this token");
        return new JsonObject { ["reward"] = Give(context) };
    }

    internal static JsonObject Give(ActionContext context)
    {
        context.Player.Campaign.BonusToken = null;
        Reward reward = new();
        reward.Add(Rules.Part("bonus").Text("loot"), context.Dice);
        return reward.Give(context.Player);
    }
}
