namespace Tyrmoria.Client;

/// <summary>
/// Owns all traffic with the game's servers. Ordered calls go out one at a time, numbered and signed; unordered ones at
/// once beside them. A failure that nobody handles pauses the ordered traffic until the player reconnects or restarts.
/// </summary>
public sealed partial class RequestsManager : Singleton<RequestsManager>
{
    /// <summary>A failure that the player has to decide about.</summary>
    public static event Action<Error>? OnErrorOccured;
    /// <summary>Raised when the server has answered a ping: every half a minute, and a moment after a lost connection is back.</summary>
    public static event Action? OnServerAnswered;
    /// <summary>A call ended, other than by being dropped.</summary>
    public static event Action<NetworkRequest>? OnRequestDone;
    /// <summary>Raised when an ordered call was queued. For observers only.</summary>
    public static event Action<NetworkRequest>? OnAsked;
    /// <summary>Raised when the reply of an ordered call is booked. For observers only.</summary>
    public static event Action<NetworkRequest, JsonObject>? OnReplyBooked;

    /// <summary>The call whose reply is being applied at this moment.</summary>
    public static NetworkRequest? Booking { get; internal set; }

    readonly LinkedList<NetworkRequest> m_PendingOrderedRequests = new();
    readonly List<NetworkRequest> m_PendingUnorderedRequests = [];
    readonly List<NetworkRequest> m_AbortRequests = [];
    readonly List<NetworkRequestObject> m_ActiveRequests = [];

    int m_SeqCounter;
    bool m_PauseOrderedRequest;
    IReconnectViewController? m_ReconnectViewController;

    /// <summary>The player's profile, as soon as there is one.</summary>
    public static IPlayerAccount? Player { get; set; }

    /// <summary>The token of the logged-in session; null before the login.</summary>
    public string? Token { get; set; }
    /// <summary>Part of every signature; the build's own unless another one was set.</summary>
    public string? ClientId { get => field ?? GameConfig.Instance.m_ClientId; set; }

    /// <summary>Seconds that the slowest call to a server on this machine has been under way.</summary>
    public float LongestWaitHere { get; private set; }

    public bool HasToken() => !string.IsNullOrEmpty(Token);

    internal static void TellBooked(NetworkRequest call, JsonObject reply)
    {
        try { OnReplyBooked?.Invoke(call, reply); }
        catch (Exception exception) { Log.Error("Somebody who watches the replies stumbled", exception); }
    }

    public void SendInOrder(NetworkRequest call)
    {
        call.IsOrdered = true;
        m_PendingOrderedRequests.AddLast(call);
        OnAsked.RaiseSafely(call);
    }

    public void SendWithoutOrder(NetworkRequest call) => m_PendingUnorderedRequests.Add(call);

    /// <summary>The call gets no callback, whether it was already sent or not.</summary>
    public void AbortRequest(NetworkRequest call)
    {
        if (!m_PendingUnorderedRequests.Remove(call) && !m_PendingOrderedRequests.Remove(call) && !m_AbortRequests.Contains(call)) m_AbortRequests.Add(call);
    }

    public bool HasAnyOrderedRequests() => m_PendingOrderedRequests.Count > 0 || m_ActiveRequests.Exists(active => active.IsOrdered());

    /// <summary>A new session counts from 0.</summary>
    public void ResetSeqCounter() => m_SeqCounter = 0;

    public void AttachReconnectViewController(IReconnectViewController view) => m_ReconnectViewController = view;

    /// <summary>Sends the call that paused the traffic once more. False when that can't help and only a restart does.</summary>
    public bool TryResumeWithRequest(NetworkRequest? call)
    {
        if (!m_PauseOrderedRequest || call is null
            || m_ActiveRequests.Find(active => active.NetworkRequest == call) is not { IsAnswered: false } failed) return false;
        m_PauseOrderedRequest = false;
        failed.Resend();
        return true;
    }

    /// <summary>Retries all calls that are under way without waiting any longer, with the same numbers.</summary>
    public void TryAtOnce()
    {
        foreach (NetworkRequestObject active in m_ActiveRequests) active.TryAtOnce();
    }

    /// <summary>The error that paused the traffic, for a scene that has just been loaded.</summary>
    public Error? GetPausedRequestError() =>
        !m_PauseOrderedRequest ? null : m_LostSession ?? m_ActiveRequests.Find(active => active.IsOrdered() && active.Error is not null)?.Error;

    /// <summary>Drops all traffic without a callback and forgets the session.</summary>
    public void StopAndReset()
    {
        Token = null;
        ClientId = null;
        m_PendingOrderedRequests.Clear();
        m_PendingUnorderedRequests.Clear();
        m_AbortRequests.Clear();
        foreach (NetworkRequestObject active in m_ActiveRequests) active.Drop();
        m_ActiveRequests.Clear();
        m_SeqCounter = 0;
        m_PauseOrderedRequest = false;
        LongestWaitHere = 0;
        ForgetSessionCalls();
        m_RequestsLogger?.Clear();
        m_ReconnectViewController?.Hide();
    }

    protected override void OnCreated() => Localization.Line = new TextLine();

    protected override void OnDestroyed()
    {
        StopAndReset();
        base.OnDestroyed();
    }

    protected override void Update()
    {
        UpdateSession();
        DropAborted();
        if (!UpdateActive(out bool isOrderedUnderWay)) return;
        if (!m_PauseOrderedRequest && !isOrderedUnderWay) StartNextOrdered();
        foreach (NetworkRequest call in m_PendingUnorderedRequests) Start(call);
        m_PendingUnorderedRequests.Clear();
    }

    void DropAborted()
    {
        if (m_AbortRequests.Count == 0) return;
        foreach (NetworkRequestObject dropped in m_ActiveRequests.FindAll(active => m_AbortRequests.Contains(active.NetworkRequest)))
        {
            m_ActiveRequests.Remove(dropped);
            dropped.Drop();
        }
        m_AbortRequests.Clear();
    }

    /// <summary>False when a failure ended this frame's work.</summary>
    bool UpdateActive(out bool isOrderedUnderWay)
    {
        isOrderedUnderWay = false;
        float longest = 0, longestHere = 0;
        for (int i = 0; i < m_ActiveRequests.Count; i++)
        {
            NetworkRequestObject active = m_ActiveRequests[i];
            bool isOrdered = active.IsOrdered();
            if (isOrdered && m_PauseOrderedRequest) continue;

            active.Update(GameTime.UnscaledDeltaTime);
            // A callback may have dropped all traffic.
            if (i >= m_ActiveRequests.Count || m_ActiveRequests[i] != active) return false;
            longest = Math.Max(longest, active.ProcessingTime);
            if (active.NetworkRequest.m_Uri.IsLoopback) longestHere = Math.Max(longestHere, active.ProcessingTime);

            if (active.Error is { } error && !Pass(active, error)) return false;
            if (active.IsDone || active.Error is not null)
            {
                Finish(active);
                i--;
            }
            else isOrderedUnderWay |= isOrdered || active.NetworkRequest == m_SessionRestoreRequest || active.NetworkRequest == m_CheckSessionActiveRequest;
        }
        LongestWaitHere = longestHere;
        m_ReconnectViewController?.UpdateView(longest);
        return true;
    }

    /// <summary>Takes a failure that the call's error handler did not handle. False when the player must be told.</summary>
    bool Pass(NetworkRequestObject failed, Error error)
    {
        if (failed.IsOrdered())
        {
            m_PauseOrderedRequest = true;
            OnErrorOccured.RaiseSafely(error);
            return false;
        }
        if (error.m_ServerErrorCode is not (ServerErrorCode.Maintenance or ServerErrorCode.MissedMaintenance or ServerErrorCode.NotInvited)) return true;
        OnErrorOccured.RaiseSafely(error);
        StopAndReset();
        return false;
    }

    void Finish(NetworkRequestObject finished)
    {
        if (finished.HasSeq()) m_RequestsLogger?.Enqueue(finished.GetSeq(), finished.NetworkRequest.m_Body);
        m_ActiveRequests.Remove(finished);
        OnRequestDone.RaiseSafely(finished.NetworkRequest);
    }

    void StartNextOrdered()
    {
        if (m_NextRestoreTime != Never && m_PendingOrderedRequests.Count > 0) TryRestoreSession();
        if (m_PendingOrderedRequests.First is not { Value: var call }) return;
        m_PendingOrderedRequests.RemoveFirst();
        if (!call.IsSeqRequired) Start(call);
        else
        {
            int seq = m_SeqCounter++;
            Start(call, seq, RequestSignature.Create(GameConfig.Instance.GetClientSecret() ?? "", Token, seq, call.m_Body, ClientId));
        }
    }

    void Start(NetworkRequest call, int seq = -1, string? hmac = null)
    {
        NetworkRequestObject started = new(call, seq, hmac);
        m_ActiveRequests.Add(started);
        started.Send();
    }
}
