using System.Collections;

namespace Tyrmoria.Client;

/// <summary>
/// One channel of the chat. It asks for the latest messages, then waits for the next ones by long polling, again and again. These requests run beside the
/// ordered calls; failures are retried and never shown to the player.
/// </summary>
public abstract partial class ChatHttpGroup : Behaviour
{
    protected enum RequestKind { List, Fetch }

    protected const int MessagesLimit = 50;
    const float RequestsDelaySec = 5, ConnectDelaySec = 5;
    const int MaxMessages = 100, MessagesCacheLifetimeSec = 600;

    readonly List<ChatHttpMessageInfo> m_Messages = [];
    Routine? m_ListenLoop;
    DateTime m_LastReadMessageTs;
    bool m_StopListeningOnNewMessage;
    double m_MessagesCacheNextResetTs = -1;

    /// <summary>Whether the player may listen and speak here.</summary>
    public bool IsApiEnabled { get; set; }

    public abstract ChatHttpTabType GetChatType();

    protected abstract void PerformNotifyChatMessagesUpdated();

    string ReadMark => LocalGameState.CurrentGameServerInfo is null ? Name : LocalPlayerPrefs.FormatCurrentServerKeyName(Name);
    string Name => $"last_read_chat_{GetChatType()}";

    public void Load() => m_LastReadMessageTs = LocalPlayerPrefs.GetGlobalTimeUtc(ReadMark, default);
    public void DeleteSavedPrefs() => LocalPlayerPrefs.DeleteGlobalPref(ReadMark);

    public void Reset()
    {
        StopListening(clearMessages: true);
        m_RepeatHandler.Reset();
        (m_NextConnectTime, m_MessagesCacheNextResetTs, m_LastReadMessageTs) = (0, -1, default);
    }

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<ChatHttpMessageInfo> GetMessages() => m_Messages;

    /// <summary>The player's own messages don't count: whoever writes one and closes the chat waits for an answer.</summary>
    public bool HasUnreadMessages() => m_Messages.Exists(message => !message.m_IsPlayer && message.m_Time > m_LastReadMessageTs);

    public void MarkMessagesAsRead()
    {
        if (m_Messages.Count == 0 || m_Messages[^1].m_Time == m_LastReadMessageTs) return;
        m_LastReadMessageTs = m_Messages[^1].m_Time;
        LocalPlayerPrefs.SetGlobalTimeUtc(ReadMark, m_LastReadMessageTs);
    }

    /// <param name="skipConnectTimeout">connects at once, even right after the channel has stopped</param>
    public void StartListening(bool skipConnectTimeout)
    {
        if (!IsApiEnabled) return;
        m_StopListeningOnNewMessage = false;
        if (m_ListenLoop is not { IsRunning: true }) m_ListenLoop = StartRoutine(Listen(skipConnectTimeout));
        else m_NextConnectTime = Math.Min(m_NextConnectTime, GameTime.RealtimeSinceStartup);
    }

    public void StopListening(bool clearMessages)
    {
        if (m_ListenLoop is { IsRunning: true } loop)
        {
            m_ListenLoop = null;
            loop.Stop();
            Rest();
        }
        m_SkipCurrentRequestDelay = m_StopListeningOnNewMessage = false;
        if (clearMessages) Clear();
    }

    void Rest()
    {
        m_SkipCurrentRequestDelay = m_StopListeningOnNewMessage = false;
        m_NextConnectTime = GameTime.RealtimeSinceStartup + ConnectDelaySec;
    }

    /// <summary>For a badge, one unread message is enough: the channel stops listening when it has one.</summary>
    public void StopListeningAfterNewMessage()
    {
        if (HasUnreadMessages()) StopListening(clearMessages: false);
        else m_StopListeningOnNewMessage = m_ListenLoop is { IsRunning: true };
    }

    /// <summary>Removes old messages from the cache; the next request brings the latest ones back.</summary>
    public void TryClearMessagesCache()
    {
        bool isOld = m_MessagesCacheNextResetTs > 0 && m_MessagesCacheNextResetTs <= GameTime.RealtimeSinceStartup;
        if (isOld || m_Messages.Count > MaxMessages) Clear();
    }

    void Clear()
    {
        m_MessagesCacheNextResetTs = -1;
        if (m_Messages.Count == 0) return;
        m_Messages.Clear();
        NotifyMessagesUpdated();
    }

    /// <summary>Adds the messages that are newer than all known ones. A message that can't be read is skipped.</summary>
    void Take(JsonObject reply)
    {
        List<ChatHttpMessageInfo> told = [];
        reply.ReadEach("mess", json => told.Add(new ChatHttpMessageInfo(json)));
        long newest = m_Messages.Count > 0 ? m_Messages[^1].m_Mseq : long.MinValue;
        ChatHttpMessageInfo[] fresh = [.. told.Where(message => message.m_Mseq > newest).OrderBy(static message => message.m_Mseq)];
        if (fresh.Length == 0) return;
        m_Messages.AddRange(fresh);
        if (m_MessagesCacheNextResetTs <= 0) m_MessagesCacheNextResetTs = GameTime.RealtimeSinceStartup + MessagesCacheLifetimeSec;
        NotifyMessagesUpdated();
    }

    void NotifyMessagesUpdated()
    {
        PerformNotifyChatMessagesUpdated();
        GameUpdater.m_NotifyChatReadStatusUpdated = true;
    }
}

/// <summary>The channel of all players who use the chosen language.</summary>
public sealed class ChatHttpGroupCommon : ChatHttpGroup
{
    public override ChatHttpTabType GetChatType() => ChatHttpTabType.Common;
    protected override void PerformNotifyChatMessagesUpdated() => GameUpdater.m_NotifyCommonChatUpdated = true;
    protected override string CreateChatListRequestUrl(double fromTs) =>
        Address("listCommonMessages", $"&lang={Language}&skip=0&limit={MessagesLimit}&fromcat={fromTs:F0}");
    protected override string CreateChatFetchRequestUrl() => Address("fetchCommonMessages", $"&lang={Language}");
}

/// <summary>The channel of the player's guild.</summary>
public sealed class ChatHttpGroupGuild : ChatHttpGroup
{
    public override ChatHttpTabType GetChatType() => ChatHttpTabType.Guild;
    protected override void PerformNotifyChatMessagesUpdated() => GameUpdater.m_NotifyGuildChatUpdated = true;
    protected override string CreateChatListRequestUrl(double fromTs) => Address("listGuildMessages", $"&skip=0&limit={MessagesLimit}&fromcat={fromTs:F0}");
    protected override string CreateChatFetchRequestUrl() => Address("fetchGuildMessages", "");
}
