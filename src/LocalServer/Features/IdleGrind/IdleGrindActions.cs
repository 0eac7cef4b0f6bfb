using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class IdleGrindActions
{
    static IdleGrindData Rules => GameData.Instance.IdleGrind;

    [Answers("IDLE_GRIND.INFO")]
    public static JsonObject Info(ActionContext context) => context.Player.IdleGrind.Tell(context.Now);

    [Answers("IDLE_GRIND.COLLECT")]
    public static JsonObject Collect(ActionContext context)
    {
        IdleGrindState road = context.Player.IdleGrind;
        double seconds = (context.Now - road.Collected).TotalSeconds;
        if (seconds < Rules.CollectingFrameSeconds) throw new RefusedException(ErrorCode.NothingToCollect, "the road is still empty");
        road.Collected = context.Now;
        return Give(context, TimeSpan.FromSeconds(Math.Min(seconds, Rules.MaxCollectingSeconds)));
    }

    /// <summary>Gives a full cart at once for crystals. What has already gathered on the road stays there.</summary>
    [Answers("IDLE_GRIND.COLLECT_INSTANT")]
    public static JsonObject CollectInstant(ActionContext context)
    {
        Uses instant = context.Player.IdleGrind.Instant;
        context.Player.Purse.SpendCrystals(Rules.GetInstantCollectPrice(instant.Since(IdleGrindState.Day, context.PressedAt)));
        instant.Add(IdleGrindState.Day, context.PressedAt);
        return Give(context, TimeSpan.FromSeconds(Rules.MaxCollectingSeconds));
    }

    static JsonObject Give(ActionContext context, TimeSpan time)
    {
        (Reward reward, int experience) = RoadLoot.Roll(context.Player, time, context.Dice);
        context.Player.Count(Deed.RoadLootCollected);
        JsonObject reply = context.Player.IdleGrind.Tell(context.Now);
        reply["reward"] = reward.Give(context.Player);
        reply["xp"] = new JsonObject { ["account"] = experience };
        context.Player.AddExperience(experience);
        return reply;
    }
}
