using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>A stage of the tutorial is reported together with the actions that belong to it. Either all of them are applied or none.</summary>
static class TutorialActions
{
    public const string Start = "start_n";
    public const int StagesOfStart = 12;

    /// <summary>The most actions in one stage. All players wait while they are answered, and no lesson needs so many.</summary>
    const int MostCalls = 100;

    [Answers("TUTORIAL.STAGE")]
    public static JsonObject CompleteStage(ActionContext context)
    {
        string group = context.Payload.Text("group");
        if (group != Start) throw RefusedException.NotUnderstood("there is no such tutorial");
        JsonArray answers = [];
        if (context.Payload.Has("actions"))
        {
            Payload[] actions = context.Payload.Objects("actions");
            if (actions.Length > MostCalls) throw RefusedException.NotUnderstood("no lesson holds so many calls");
            foreach (Payload action in actions)
            {
                ActionEnvelope envelope = ActionEnvelope.Read(action);
                if (envelope.Type == "TUTORIAL.STAGE") throw RefusedException.NotUnderstood("a stage cannot hold another one");
                answers.Add((JsonNode)context.With(envelope.Payload).Run(envelope.Type));
            }
        }
        context.Player.Tutorial.Stages[group] = Math.Min(context.Player.Tutorial.Stages.GetValueOrDefault(group) + 1, StagesOfStart);
        return new JsonObject { ["response"] = answers };
    }
}
