namespace Tyrmoria.Client;

/// <summary>Answers the client's calls from a small table, for previews and tests of screens. An unexpected call is logged as an error and refused.</summary>
public sealed class ScriptedLine
{
    const int Refused = 400, Lost = 0;

    /// <summary>Calls that the player's state sends in the background, whatever screen is open.</summary>
    static readonly string[] s_OnTheSide =
    [
        "NOTIFICATIONS.CREATE", "NOTIFICATIONS.DELETE", "HEROES.POWER.POST", "THE_TOWER.MISSION.LOST", "/error", "/timeouts"
    ];

    readonly Dictionary<string, Func<JsonObject, JsonObject?>> m_Replies = s_OnTheSide.ToDictionary(static name => name,
        static _ => (Func<JsonObject, JsonObject?>)(static _ => []));

    /// <summary>
    /// The castle sends these calls whenever it opens. By default there are no letters and no offers, the Arena is closed, and the Portal is quiet.
    /// </summary>
    ScriptedLine()
    {
        m_Replies["MAIL.COUNT"] = static _ => new JsonObject { ["unread"] = 0, ["total"] = 0 };
        m_Replies["OFFER.FETCH"] = static _ => new JsonObject { ["offers"] = new JsonArray() };
        m_Replies["EVENTS.CURRENT"] = static _ => new JsonObject { ["events"] = new JsonArray() };
        m_Replies["PVP.SEASON"] = static _ => new JsonObject { ["code"] = ErrorCode.ArenaClosed };
    }

    /// <summary>All actions that were sent, in their order.</summary>
    public List<string> Sent { get; } = [];

    readonly List<Attempt> m_Waiting = [];

    /// <summary>While this is set, nothing is answered, to see what a screen shows while it waits.</summary>
    public bool IsSilent
    {
        get;
        set
        {
            field = value;
            if (value) return;
            Attempt[] waiting = [.. m_Waiting];
            m_Waiting.Clear();
            foreach (Attempt attempt in waiting) attempt.Send();
        }
    }

    /// <summary>From now on, this table answers instead of a server.</summary>
    /// <param name="replies">by the action's name; each gets the payload, or the body if there is no payload. A reply with a "code" is a refusal, with a
    /// "status" of its own if it has one. Null means that the call gets lost on its way.</param>
    public static ScriptedLine Use(params ReadOnlySpan<(string Action, Func<JsonObject, JsonObject?> Reply)> replies)
    {
        ScriptedLine line = new();
        foreach ((string action, Func<JsonObject, JsonObject?> reply) in replies) line.m_Replies[action] = reply;
        NetRequestImpl.Line = (call, seq, hmac) => new Attempt(line, call, seq, hmac);
        GameConfig.Instance = GameConfig.Instance with { m_ClientSecret = "scripted", m_ClientId = "scripted", m_DefaultApiPath = "http://localhost" };
        return line;
    }

    public static void End() => NetRequestImpl.Line = null;

    (int Status, JsonObject Reply) Answer(NetworkRequest call)
    {
        JsonObject? envelope = call.m_Body.Length == 0 ? null : Helper.ParseJson(call.m_Body);
        string name = envelope?.Get<string>("type") ?? call.m_Uri.AbsolutePath;
        Sent.Add(name);
        if (m_Replies.TryGetValue(name, out Func<JsonObject, JsonObject?>? reply))
        {
            if (reply(envelope?.Get<JsonObject>("payload") ?? envelope ?? []) is not { } answer) return (Lost, []);
            return (answer.ContainsKey("code") ? answer.GetInt("status", Refused) : 200, answer);
        }
        Log.Error($"Nobody expected the call {name}: only the latest ScriptedLine.Use answers");
        return (Refused, new JsonObject { ["code"] = ServerErrorCode.SeqDesync });
    }

    sealed class Attempt(ScriptedLine line, NetworkRequest call, int seq, string? hmac) : NetRequestImpl(call, seq, hmac)
    {
        public override void Send()
        {
            Status = NetworkRequestStatus.Processing;
            if (line.IsSilent)
            {
                line.m_Waiting.Add(this);
                return;
            }
            (StatusCode, JsonObject reply) = line.Answer(NetworkRequest);
            ResponseText = Helper.WriteJson(reply);
            ContentLength = ResponseText.Length;
            Status =
                StatusCode switch { 200 => NetworkRequestStatus.FinishedSuccess, Lost => NetworkRequestStatus.Error, _ => NetworkRequestStatus.FinishedError };
        }

        public override void Abort() => line.m_Waiting.Remove(this);
    }
}
