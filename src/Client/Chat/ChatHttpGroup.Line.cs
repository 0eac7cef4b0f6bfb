using System.Collections;

namespace Tyrmoria.Client;

/// <summary>How a chat channel talks to the server.</summary>
public abstract partial class ChatHttpGroup
{
    static readonly TimeSpan s_ListTimeout = TimeSpan.FromSeconds(10), s_FetchTimeout = TimeSpan.FromMilliseconds(int.MaxValue);

    readonly RequestRepeatHandler m_RepeatHandler = new(1);
    NetRequestImpl? m_ActiveGetChatRequest;
    RequestKind m_Kind;
    double m_NextConnectTime;

    /// <summary>The next request goes out at once.</summary>
    bool m_SkipCurrentRequestDelay;

    protected abstract string CreateChatListRequestUrl(double fromTs);
    protected abstract string CreateChatFetchRequestUrl();

    protected static string Language => $"common-{LocalGameState.GetChatLanguageLocale()}";

    /// <summary>The server expects the session token in the address, so this address must not be logged.</summary>
    protected static string Address(string what, string more) =>
        $"{LocalGameState.GetGameServerApiPath()}/chat/{what}?token={Helper.EscapeUrl(RequestsManager.Instance.Token)}{more}";

    IEnumerator Listen(bool skipConnectTimeout)
    {
        if (!skipConnectTimeout) yield return Wait.Until(() => m_SkipCurrentRequestDelay || GameTime.RealtimeSinceStartup >= m_NextConnectTime);
        m_SkipCurrentRequestDelay = true;
        m_Kind = RequestKind.List;
        bool isAskedAnew = false;
        while (true)
        {
            NetRequestImpl attempt = Send(m_Kind == RequestKind.List
                ? new(CreateChatListRequestUrl(Helper.DateTimeToTimestampMs(ServerTime.UtcNow)), HttpMethod.Get) { Timeout = s_ListTimeout }
                : new(CreateChatFetchRequestUrl(), HttpMethod.Get) { Timeout = s_FetchTimeout, IsListening = true });
            m_ActiveGetChatRequest = attempt;
            JsonObject? reply;
            bool hasFailed;
            // Stopping the loop also aborts its request.
            try
            {
                yield return Wait.While(() => attempt.Status is NetworkRequestStatus.Initial or NetworkRequestStatus.Processing);
                hasFailed = attempt.Status != NetworkRequestStatus.FinishedSuccess;
                reply = hasFailed ? null : Parse(attempt.ResponseText);
            }
            finally
            {
                m_ActiveGetChatRequest = null;
                attempt.Abort();
            }
            if (hasFailed && HearExclusion(attempt))
            {
                m_ListenLoop = null;
                yield break;
            }
            if (hasFailed && m_RepeatHandler.CanUseRepeat())
            {
                m_RepeatHandler.TrackRepeat();
                continue;
            }
            m_RepeatHandler.Reset();

            const int GoOn = -1;
            bool isSubscribed = reply?.GetInt("subscribed") == GoOn;
            m_Kind = isSubscribed ? RequestKind.Fetch : RequestKind.List;
            if (isSubscribed) Take(reply!);
            if (m_StopListeningOnNewMessage && HasUnreadMessages())
            {
                m_ListenLoop = null;
                Rest();
                yield break;
            }
            if (reply is not null && !isSubscribed)
            {
                m_SkipCurrentRequestDelay = !isAskedAnew;
                isAskedAnew = true;
            }
            else isAskedAnew = false;
            double next = GameTime.RealtimeSinceStartup + RequestsDelaySec;
            yield return Wait.Until(() => m_SkipCurrentRequestDelay || GameTime.RealtimeSinceStartup >= next);
            m_SkipCurrentRequestDelay = false;
        }
    }

    static NetRequestImpl Send(NetworkRequest call)
    {
        NetRequestImpl attempt = NetRequestImpl.Create(call);
        attempt.Send();
        return attempt;
    }

    /// <summary>Handles the refusal that says that the player was excluded from the guild while listening to its channel.</summary>
    static bool HearExclusion(NetRequestImpl attempt)
    {
        if (ReadCode(attempt.ResponseText) != ErrorCode.NotInGuild) return false;
        // Leaving the guild resets this channel, which must not happen in the middle of its own work.
        FrameLoop.Post(static () =>
        {
            if (PlayerProfile.Instance.IsInGuild()) Helper.ClearGuildWithAlert();
        });
        return true;
    }

    static int ReadCode(string? refusal)
    {
        try { return Helper.ParseJson(refusal ?? "").GetInt("code", 0); }
        catch (JsonReadException) { return 0; }
    }

    JsonObject? Parse(string? text)
    {
        try
        {
            JsonObject reply = Helper.ParseJson(text ?? "");
            _ = (reply.GetInt("subscribed"), reply.NeededList("mess"));
            return reply;
        }
        catch (Exception exception) when (exception is FormatException or System.Text.Json.JsonException)
        {
            Log.Error($"The {GetChatType()} chat got an answer that can't be read", exception);
            return null;
        }
    }

    public void PostMessage(string? text)
    {
        if (!IsApiEnabled || text?.Trim() is not { Length: > 0 } message) return;
        const int Longest = Constants.ChatMessageCharactersLimit;
        // A character that takes two code units isn't cut in half.
        if (message.Length > Longest) message = message[..(char.IsHighSurrogate(message[Longest - 1]) ? Longest - 1 : Longest)];
        StartRoutine(Post(message));
    }

    /// <summary>Sends the message, at most twice. If that fails, the player gets the text back as a draft.</summary>
    IEnumerator Post(string message)
    {
        string body = Helper.WriteJson(new JsonObject { ["message"] = message, ["lang"] = Language });
        bool isSent = false;
        for (int attempts = 0; attempts < 2 && !isSent; attempts++)
        {
            NetRequestImpl attempt = Send(new(Address($"{GetChatType()}Message", ""), HttpMethod.Post, body, (NetworkRequest.CallbackResponseJson?)null));
            try
            {
                yield return Wait.While(() => attempt.Status is NetworkRequestStatus.Initial or NetworkRequestStatus.Processing);
                isSent = attempt.Status == NetworkRequestStatus.FinishedSuccess || HearExclusion(attempt);
            }
            finally { attempt.Abort(); }
        }
        if (!isSent) ChatHttpManager.Instance.TakeBack(message);
        // If the server is holding a fetch request, the new message comes with its reply. Otherwise the next request is sent at once.
        if (m_ActiveGetChatRequest is null || m_Kind == RequestKind.List) m_SkipCurrentRequestDelay = true;
    }
}
