using System.Globalization;

namespace Tyrmoria.Client;

/// <summary>
/// Everything that the player can ask of the game server, one operation an action, one file a topic. Each goes out in
/// order, numbered and signed. Without an error handler a refusal stops the game until the player reconnects.
/// </summary>
public static partial class GameRequest
{
    /// <summary>The envelope of an action, with the session of this moment.</summary>
    public static JsonObject CreateDefaultPostBody(string actionName, JsonObject? payload)
    {
        JsonObject envelope = new() { ["meta"] = new JsonObject { ["token"] = RequestsManager.Instance.Token } };
        if (actionName.Length > 0) envelope["type"] = actionName;
        if (payload is not null) envelope["payload"] = payload;
        return envelope;
    }

    /// <summary>What the running lesson waits for travels in its report; nobody else notices.</summary>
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

    /// <summary>Of a press whose price or gift is another one tomorrow: the call may be on its way at midnight.</summary>
    static string Now => ServerTime.UtcNow.ToString("O", CultureInfo.InvariantCulture);

    static JsonArray Ids(IEnumerable<string> ids) => [.. ids.Select(id => JsonValue.Create(id))];

    /// <summary>Whoever hands over an object may use it again, for a second attempt for example.</summary>
    static JsonNode? Copy(JsonNode? node) => node?.DeepClone();

    static string Outcome(bool victory) => victory ? "victory" : "defeat";
}
