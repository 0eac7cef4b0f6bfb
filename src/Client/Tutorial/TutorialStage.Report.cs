namespace Tyrmoria.Client;

/// <summary>
/// The server counts the reports of a course, so each stage sends exactly one. An action that belongs to the stage is sent with the report, which the action's
/// caller doesn't notice.
/// </summary>
public abstract partial class TutorialStage
{
    protected sealed record CarriedAction(string Name, JsonObject? Payload, OnReply? Done, OnError? Failed);

    readonly List<CarriedAction> m_Carried = [];

    public bool IsReported { get; private set; }

    /// <summary>Whether this action belongs to the stage.</summary>
    protected virtual bool Expects(string action, JsonObject? payload) => false;

    /// <summary>The report waits for the end of the stage and contains all actions until then.</summary>
    protected virtual bool GathersActions => false;

    /// <summary>The report has a list of actions even if the list is empty.</summary>
    protected virtual bool AlwaysLists => false;

    internal bool TryCarry(string action, JsonObject? payload, OnReply? done, OnError? failed)
    {
        if (IsReported || !Expects(action, payload)) return false;
        Gather(m_Carried, new CarriedAction(action, payload, done, failed));
        if (!GathersActions) Report();
        return true;
    }

    protected virtual void Gather(List<CarriedAction> carried, CarriedAction action) => carried.Add(action);

    /// <summary>Sends the report; does nothing the second time.</summary>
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

    /// <summary>Each action gets its own reply. An action that the server left out gets an empty one, because its caller waits for it.</summary>
    static void Answer(CarriedAction[] carried, JsonObject reply)
    {
        JsonArray? replies = reply.Get<JsonArray>("response");
        for (int i = 0; i < carried.Length; i++) carried[i].Done?.Invoke(i < replies?.Count ? replies.GetAt<JsonObject>(i) ?? [] : []);
    }

    internal bool HasUnsentActions => !IsReported && m_Carried.Count > 0;
}

/// <summary>A stage that is reported as done at once, without its lesson.</summary>
public sealed class SkipTutorialStage : TutorialStage
{
    public SkipTutorialStage(TutorialGroupType group) : base(group) => Report();
}
