using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class EventActions
{
    /// <summary>The client's clock may be ahead by this much when it collects something free.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    [Answers("EVENTS.CURRENT")]
    public static JsonObject List(ActionContext context) => new() { ["events"] = Wire.List(EventRuns.All(context.Now), static run => run.Tell()) };

    /// <summary>Tells about a run of an event. The first call after the run has begun starts it for the player.</summary>
    [Answers("EVENTS.INFO")]
    public static JsonObject Look(ActionContext context)
    {
        EventRun run = Asked(context);
        JsonObject told = run.Tell();
        if (run.Type == GameEventType.Alchemy) context.Player.Pot.Of(run).Tell(told);
        else context.Player.Garden.Of(run, context).Tell(told);
        return new JsonObject { ["event"] = told };
    }

    [Answers("EVENTS.ACT")]
    public static JsonObject Act(ActionContext context)
    {
        EventRun run = Asked(context);
        if (!run.IsOn(context.Now)) throw new RefusedException(ErrorCode.EventNotOn, "the event is over");
        if (!context.Player.Castle.Repaired.Contains(nameof(BaseBuildingType.portal))) throw RefusedException.OutOfStep("the Portal lies in ruins");
        (string kind, Payload args) = (context.Payload.Text("kind"), context.Payload.Object("args"));
        return run.Type == GameEventType.Alchemy ? PotActions.Act(context, run, kind, args) : GardenActions.Act(context, run, kind, args);
    }

    static EventRun Asked(ActionContext context) =>
        EventRuns.Find(context.Payload.Text("ref_id"), context.Now) is { } run && context.Payload.Int("type") == (int)run.Type
            ? run : throw new RefusedException(ErrorCode.EventUnknown, "there is no such event");
}
