using System.Globalization;

namespace Tyrmoria.Client;

/// <summary>
/// Everything that the player can ask of the game server: one method for each action, one file for each topic. The calls are sent in order, numbered and
/// signed. Without an error handler a refusal stops the game until the player reconnects.
/// </summary>
public static partial class GameRequest
{
    /// <summary>The envelope of an action, with the token of the current session.</summary>
    public static JsonObject CreateDefaultPostBody(string actionName, JsonObject? payload)
    {
        JsonObject envelope = new() { ["meta"] = new JsonObject { ["token"] = RequestsManager.Instance.Token } };
        if (actionName.Length > 0) envelope["type"] = actionName;
        if (payload is not null) envelope["payload"] = payload;
        return envelope;
    }

    /// <summary>An action that the running lesson waits for is sent with the lesson's report, which the caller doesn't notice.</summary>
    public static void SendAction(string actionName, JsonObject? payload = null, OnReply? done = null, OnError? failed = null, object? userData = null)
    {
        if (TutorialManager.Instance.TryCarry(actionName, payload, done, failed)) return;
        Send(ServerAPI.Action(Helper.WriteJson(CreateDefaultPostBody(actionName, payload)), done, failed), userData);
    }

    public static void SendTutorial(string actionName, JsonObject? payload, OnReply? done = null, OnError? failed = null, object? userData = null) =>
        Send(ServerAPI.Tutorial(Helper.WriteJson(CreateDefaultPostBody(actionName, payload)), done, failed), userData);

    static void Send(NetworkRequest call, object? userData)
    {
        call.UserData = userData;
        RequestsManager.Instance.SendInOrder(call);
    }

    /// <summary>The time of a press. The price or gift may be another one tomorrow, and the call may be under way at midnight.</summary>
    static string Now => ServerTime.UtcNow.ToString("O", CultureInfo.InvariantCulture);

    static JsonArray Ids(IEnumerable<string> ids) => [.. ids.Select(id => JsonValue.Create(id))];

    /// <summary>A copy, because the caller may use its object again, for example for a second attempt.</summary>
    static JsonNode? Copy(JsonNode? node) => node?.DeepClone();

    static string Outcome(bool victory) => victory ? "victory" : "defeat";
}
