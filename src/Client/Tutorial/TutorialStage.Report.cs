namespace Tyrmoria.Client;

/// <summary>
/// The server counts the reports of a course, so each stage sends exactly one. An action that belongs to the stage travels
/// in it; whoever sends the action notices nothing of that.
/// </summary>
public abstract partial class TutorialStage
{
    protected sealed record CarriedAction(string Name, JsonObject? Payload, OnReply? Done, OnError? Failed);

    readonly List<CarriedAction> m_Carried = [];

    public bool IsReported { get; private set; }

    /// <summary>Whether this action belongs to the stage.</summary>
    protected virtual bool Expects(string action, JsonObject? payload) => false;

    /// <summary>The report waits for the end of the stage and takes along all that was done until then.</summary>
    protected virtual bool GathersActions => false;

    /// <summary>Even a report without actions has a list of them.</summary>
    protected virtual bool AlwaysLists => false;

    internal bool TryCarry(string action, JsonObject? payload, OnReply? done, OnError? failed)
    {
        if (IsReported || !Expects(action, payload)) return false;
        Gather(m_Carried, new CarriedAction(action, payload, done, failed));
        if (!GathersActions) Report();
        return true;
    }

    protected virtual void Gather(List<CarriedAction> carried, CarriedAction action) => carried.Add(action);

    /// <summary>Does nothing the second time.</summary>
    public void Report()
    {
        if (IsReported) return;
        IsReported = true;
        CarriedAction[] carried = [.. m_Carried];
        JsonArray? actions = carried.Length == 0 && !AlwaysLists ? null
            : [.. carried.Select(static action => GameRequest.CreateDefaultPostBody(action.Name, action.Payload))];
        GameRequest.TutorialCompleteStage(m_TutorialGroup, actions, reply => Answer(carried, reply),
            error => carried.Aggregate(false, (handled, action) => (action.Failed?.Invoke(error) ?? false) || handled));
    }

    /// <summary>Each action gets its own reply. One that the server left out gets an empty one: somebody waits for it.</summary>
    static void Answer(CarriedAction[] carried, JsonObject reply)
    {
        JsonArray? replies = reply.Get<JsonArray>("response");
        for (int i = 0; i < carried.Length; i++) carried[i].Done?.Invoke(i < replies?.Count ? replies.GetAt<JsonObject>(i) ?? [] : []);
    }

    internal bool HasUnsentActions => !IsReported && m_Carried.Count > 0;
}

/// <summary>A stage that counts at once: its lesson can't be given.</summary>
public sealed class SkipTutorialStage : TutorialStage
{
    public SkipTutorialStage(TutorialGroupType group) : base(group) => Report();
}
