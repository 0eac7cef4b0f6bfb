namespace Tyrmoria.Client;

/// <summary>
/// The chat's two channels: everybody, and the player's guild. While its screen is open a channel listens all the time, otherwise
/// only until there is something new.
/// </summary>
public sealed partial class ChatHttpManager : Singleton<ChatHttpManager>, IGameManager
{
    readonly List<ChatHttpGroup> m_ChatGroups = [];

    /// <summary>The text that the player has typed and not sent yet. It is kept during fights.</summary>
    public string Draft { get; set; } = "";

    /// <summary>Raised when a message couldn't be sent. Its text is the draft again, so that the player can send it once more.</summary>
    public static event Action? OnTakenBack;

    /// <summary>Makes an unsent message the draft again, unless the player has begun another one.</summary>
    internal void TakeBack(string message)
    {
        if (Draft.Length > 0) return;
        Draft = message;
        OnTakenBack.RaiseSafely();
    }

    public ChatHttpManager() => GenericGameManager.Instance.AddManager(this);

    ChatHttpGroup? Group(ChatHttpTabType type) => m_ChatGroups.Find(group => group.GetChatType() == type);

    static bool IsMuted(ChatHttpGroup group) => LocalGameState.IsChatMuted(group.GetChatType());

    /// <summary>Called after each reading of the profile.</summary>
    public void TryInit()
    {
        // Creates the instance, which collects the chat's news of a frame.
        _ = GameUpdater.Instance;
        if (m_ChatGroups.Count == 0) m_ChatGroups.AddRange([Object.Add(new ChatHttpGroupCommon()), Object.Add(new ChatHttpGroupGuild())]);
        foreach (ChatHttpGroup group in m_ChatGroups)
        {
            group.Load();
            group.IsApiEnabled = group.GetChatType() == ChatHttpTabType.Common || PlayerProfile.Instance.IsInGuild();
            if (!IsMuted(group)) ListenOnce(group);
        }
    }

    static void ListenOnce(ChatHttpGroup group, bool skipConnectTimeout = true)
    {
        group.StartListening(skipConnectTimeout);
        group.StopListeningAfterNewMessage();
    }

    public void StartListeningChat(ChatHttpTabType type, bool skipConnectTimeout) => Group(type)?.StartListening(skipConnectTimeout);
    public void StopListeningChat(ChatHttpTabType type, bool clearMessages) => Group(type)?.StopListening(clearMessages);

    /// <param name="waitForNewMessages">whether channels that aren't muted go on listening for the next message</param>
    public void StopListeningChatsInBackground(bool waitForNewMessages)
    {
        foreach (ChatHttpGroup group in m_ChatGroups)
            if (waitForNewMessages && !IsMuted(group)) group.StopListeningAfterNewMessage();
            else group.StopListening(clearMessages: false);
    }

    public void StartListeningChatsFromBackground()
    {
        foreach (ChatHttpGroup group in m_ChatGroups)
            if (!IsMuted(group) && !group.HasUnreadMessages()) ListenOnce(group, skipConnectTimeout: false);
    }

    public IReadOnlyList<ChatHttpMessageInfo>? GetMessages(ChatHttpTabType type) => Group(type)?.GetMessages();

    public void PostMessage(ChatHttpTabType type, string? message)
    {
        if (Group(type) is { } group) group.PostMessage(message);
        else Log.Error($"Failed post chat message! Unknown chat type: {type}");
    }

    public bool HasUnreadMessages() => m_ChatGroups.Exists(static group => !IsMuted(group) && group.HasUnreadMessages());

    /// <summary>Also counts messages of a muted channel.</summary>
    public bool HasUnreadMessages(ChatHttpTabType type) => Group(type)?.HasUnreadMessages() == true;

    public void MarkMessagesAsRead(ChatHttpTabType type)
    {
        Group(type)?.MarkMessagesAsRead();
        GameUpdater.m_NotifyChatReadStatusUpdated = true;
    }

    public void TryClearMessagesCache() => m_ChatGroups.ForEach(static group => group.TryClearMessagesCache());

    public void Reset()
    {
        Draft = "";
        m_ChatGroups.ForEach(static group => group.Reset());
    }

    /// <summary>Another guild has other messages.</summary>
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGuildInfoChanged))]
    void OnPlayerGuildIdChanged()
    {
        if (Group(ChatHttpTabType.Guild) is not { } group) return;
        group.Reset();
        group.DeleteSavedPrefs();
        group.IsApiEnabled = PlayerProfile.Instance.IsInGuild();
        if (group.IsApiEnabled && !IsMuted(group)) ListenOnce(group);
    }
}
