using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>Follows the server's clock, and keeps the session alive.</summary>
public sealed partial class RequestsManager
{
    const float PingTimeoutSec = 30, SoonSec = 1, RestoreAgainSec = 5;
    const double Never = double.MaxValue;

    double m_NextPingTime = Never;
    double m_NextRestoreTime = Never;
    bool m_IsPingLoopStarted;
    NetworkRequest? m_SessionRestoreRequest;
    Error? m_LostSession;
    NetworkRequest? m_CheckSessionActiveRequest;

    static double Now => GameTime.RealtimeSinceStartup;

    string? PlayerToken => Player is { IsInited: true } ? Token : null;

    public void StartPingLoop()
    {
        if (m_IsPingLoopStarted) return;
        m_IsPingLoopStarted = true;
        SendPing();
    }

    /// <summary>
    /// After a pause of the game the session may have expired on the server. The next action waits for this check, so that it isn't lost with the session.
    /// </summary>
    public void CheckSessionIsActive()
    {
        if (string.IsNullOrEmpty(PlayerToken) || m_CheckSessionActiveRequest is not null || m_SessionRestoreRequest is not null) return;
        m_CheckSessionActiveRequest = ServerAPI.Ping(Token, (reply, seconds) =>
        {
            m_CheckSessionActiveRequest = null;
            OnPingAnswered(reply, seconds);
        }, error =>
        {
            m_CheckSessionActiveRequest = null;
            if (error.m_ServerErrorCode == ServerErrorCode.SessionExpired) TryRestoreSession();
            return true;
        });
        m_CheckSessionActiveRequest.MaxCallbackRepeats = 1;
        m_PendingOrderedRequests.AddFirst(m_CheckSessionActiveRequest);
    }

    /// <summary>
    /// Restores the session, on servers that end one after a silence; this game's own never does. This call goes before all waiting ones, and no signed call is
    /// sent until it is answered: the sequence numbers start anew with it, on the server perhaps even if the answer got lost.
    /// </summary>
    public void TryRestoreSession()
    {
        if (m_SessionRestoreRequest is not null || !HasToken()) return;
        m_NextRestoreTime = Never;
        m_SessionRestoreRequest = ServerAPI.ProfileLite(Token, _ =>
        {
            m_SeqCounter = 0;
            m_SessionRestoreRequest = null;
        }, OnRestoreFailed);
        m_SessionRestoreRequest.IsOrdered = true;
        m_PendingOrderedRequests.AddFirst(m_SessionRestoreRequest);
    }

    bool OnRestoreFailed(Error error)
    {
        // If other calls are waiting, the player is asked whether to try again, as after any lost call.
        if (error.MayPass && m_PendingOrderedRequests.Count > 0) return false;
        m_SessionRestoreRequest = null;
        if (error.MayPass) m_NextRestoreTime = Now + RestoreAgainSec;
        else
        {
            // The server doesn't know this session any more: only a new login helps, so the player must be told.
            m_PauseOrderedRequest = true;
            m_LostSession = error;
            OnErrorOccured.RaiseSafely(error);
        }
        return true;
    }

    void UpdateSession()
    {
        if (Now >= m_NextPingTime) SendPing();
        if (Now >= m_NextRestoreTime) TryRestoreSession();
    }

    void SendPing()
    {
        if (LocalGameState.GetGameServerApiPath().Length == 0)
        {
            m_NextPingTime = Now + SoonSec;
            return;
        }
        m_NextPingTime = Never;
        SendWithoutOrder(ServerAPI.Ping(PlayerToken, OnPingAnswered, OnPingFailed));
    }

    void OnPingAnswered(JsonObject reply, float seconds)
    {
        OnServerAnswered.RaiseSafely();
        m_NextPingTime = Now + SoonSec;
        if (reply["time"] is not JsonValue value) Log.Warning("The server's reply names no time");
        else if (Helper.TryParseDateTime(value.ToString(), out DateTime time))
        {
            ServerTime.Update(time, seconds);
            m_NextPingTime = Now + PingTimeoutSec;
        }
        else ServerTime.UpdateWithoutTime();
    }

    bool OnPingFailed(Error error)
    {
        if (error.m_ServerErrorCode is ServerErrorCode.Maintenance or ServerErrorCode.MissedMaintenance or ServerErrorCode.NotInvited) return false;
        bool isExpired = error.m_ServerErrorCode == ServerErrorCode.SessionExpired;
        if (isExpired) TryRestoreSession();
        m_NextPingTime = Now + (isExpired ? PingTimeoutSec : SoonSec);
        return true;
    }

    void ForgetSessionCalls()
    {
        m_NextPingTime = m_NextRestoreTime = Never;
        m_IsPingLoopStarted = false;
        m_LostSession = null;
        m_SessionRestoreRequest = m_CheckSessionActiveRequest = null;
    }

    [Listens(typeof(FrameLoop), nameof(FrameLoop.Paused))]
    void OnPaused(bool paused)
    {
        if (!paused) CheckSessionIsActive();
    }

    [Listens(typeof(FrameLoop), nameof(FrameLoop.FocusChanged))]
    void OnFocusChanged(bool focused)
    {
        if (focused) CheckSessionIsActive();
    }
}
