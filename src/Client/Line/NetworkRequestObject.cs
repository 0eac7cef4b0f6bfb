using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>
/// A call under way: its attempts one after another, until it is done or holds an error. The request manager updates it
/// once a frame; every callback is made from there.
/// </summary>
/// <param name="seq">-1 for a call that is not signed.</param>
public sealed class NetworkRequestObject(NetworkRequest call, int seq, string? hmac)
{
    /// <summary>An attempt gets at least this time, even if the player is impatient: its answer may be about to arrive.</summary>
    const float FairSeconds = 3;

    NetRequestImpl? m_Attempt;
    float m_AttemptDue;
    int m_CallbackRepeatsCounter;
    bool m_IsDropped;

    public bool IsDone { get; private set; }
    public Error? Error { get; private set; }
    public NetworkRequest NetworkRequest => call;
    /// <summary>Seconds that it has been under way, counted in frames.</summary>
    public float ProcessingTime { get; private set; }

    /// <summary>The reply came and was taken: sending the call again would apply it twice.</summary>
    public bool IsAnswered { get; private set; }

    public bool HasSeq() => seq != -1;
    public int GetSeq() => seq;
    public bool IsOrdered() => call.IsOrdered || HasSeq();

    public void Send() => QueueAttempt(0);

    /// <summary>Starts from the beginning, with the same number and signature.</summary>
    public void Resend()
    {
        Abort();
        Send();
    }

    /// <summary>For a player who has waited long enough: ends the pause before a retry, and gives up an attempt that has had its time.</summary>
    public void TryAtOnce()
    {
        if (IsDone || Error is not null || m_Attempt is not { } attempt) return;
        if (attempt.Status == NetworkRequestStatus.Initial) m_AttemptDue = ProcessingTime;
        else if (attempt.Status == NetworkRequestStatus.Processing && ProcessingTime - m_AttemptDue >= FairSeconds)
        {
            StopRequests();
            QueueAttempt(0);
        }
    }

    public void Abort()
    {
        StopRequests();
        IsDone = IsAnswered = false;
        Error = null;
        ProcessingTime = 0;
        m_CallbackRepeatsCounter = 0;
    }

    /// <summary>Ends the call for good and without a callback, even if one of its own callbacks drops it.</summary>
    public void Drop()
    {
        StopRequests();
        m_IsDropped = true;
    }

    public void StopRequests()
    {
        m_Attempt?.Abort();
        m_Attempt = null;
    }

    public void Update(float unscaledSeconds)
    {
        if (IsDone || Error is not null) return;
        ProcessingTime += unscaledSeconds;
        if (m_Attempt is not { } attempt) return;
        if (attempt.Status == NetworkRequestStatus.Initial && ProcessingTime >= m_AttemptDue) attempt.Send();
        if (attempt.Status <= NetworkRequestStatus.Processing) return;

        switch (attempt.Status)
        {
            case NetworkRequestStatus.FinishedSuccess: TakeReply(attempt); break;
            case NetworkRequestStatus.FinishedError: TakeRefusal(attempt); break;
            case NetworkRequestStatus.TimeOut: RepeatOrFail(attempt, new GameError(GameErrorCode.REQUEST_TIMED_OUT)); break;
            default: RepeatOrFail(attempt, new GameError(GameErrorCode.REQUEST_ERROR)); break;
        }
        if (IsDone || Error is not null) StopRequests();
    }

    public bool CanUseCallbackRepeat() =>
        m_CallbackRepeatsCounter < call.MaxCallbackRepeats && ProcessingTime < call.CallbackRepeatTimeoutSec;

    public void SendCallbackRepeat() => QueueAttempt(RequestsGlobalSettings.PauseBeforeRepeat(m_CallbackRepeatsCounter++));

    void QueueAttempt(float pause)
    {
        m_Attempt = NetRequestImpl.Create(call, seq, hmac);
        m_AttemptDue = ProcessingTime + pause;
        if (pause == 0) m_Attempt.Send();
    }

    void TakeReply(NetRequestImpl attempt)
    {
        JsonObject? reply = null;
        if (call.CallbackResponse is null && call.CallbackHead is null)
        {
            try { reply = Helper.ParseJson(attempt.ResponseText!); }
            catch (JsonReadException exception)
            {
                RepeatOrFail(attempt, Unreadable(exception));
                return;
            }
        }
        // The callback gets the reply without the server's "meta" object.
        JsonNode? rules = null;
        if (HasSeq()) reply?.Remove("meta", out rules);
        IsAnswered = true;
        RequestsManager.Booking = call;
        try
        {
            if (call.CallbackResponse is { } raw) raw(attempt.StatusCode, attempt.ResponseText!);
            else if (call.CallbackHead is { } head) head(attempt.ContentLength);
            else if (call.m_CallbackResponseJsonWithTime is { } timed) timed(reply!, attempt.ExecutionTime);
            else call.m_CallbackResponseJson?.Invoke(reply!);
            if (m_IsDropped) return;
            CompareBalance(rules as JsonObject);
            IsDone = true;
            if (HasSeq() && reply is not null) RequestsManager.TellBooked(call, reply);
        }
        catch (Exception exception)
        {
            Log.Error($"The reply of {call.m_Uri.AbsolutePath} could not be handled", exception);
            Fail(attempt, Unreadable(exception));
        }
        finally
        {
            RequestsManager.Booking = null;
        }
    }

    static void CompareBalance(JsonObject? meta)
    {
        if (meta is null) return;
        if (meta.GetString("version", null) != LocalGameState.m_BalanceVersion || meta.GetInt("revision", -1) != LocalGameState.m_BalanceRevision)
            LocalGameState.m_BalanceVersionChanged = true;
    }

    void TakeRefusal(NetRequestImpl attempt)
    {
        Error error;
        try
        {
            JsonObject reply = Helper.ParseJson(attempt.ResponseText!);
            reply["_client_processing_sec"] = attempt.ExecutionTime;
            error = call.IsServerApiRequest ? new ServerError(reply.GetInt("code"), attempt.StatusCode, reply)
                : new GameError(GameErrorCode.REQUEST_RESPONSE_ERROR);
        }
        catch (JsonReadException exception)
        {
            error = Unreadable(exception);
        }
        if (error.MayPass) RepeatOrFail(attempt, error);
        else Fail(attempt, error);
    }

    static GameError Unreadable(Exception exception)
    {
        GameError error = new(GameErrorCode.REQUEST_RESPONSE_EXCEPTION);
        error.SetException(exception);
        return error;
    }

    void RepeatOrFail(NetRequestImpl attempt, Error error)
    {
        if (CanUseCallbackRepeat()) SendCallbackRepeat();
        else Fail(attempt, error);
    }

    void Fail(NetRequestImpl attempt, Error error)
    {
        if (m_IsDropped) return;
        error.SetFailedRequest(attempt, seq, canBeSentAgain: !IsAnswered);
        // A signed call that never arrived leaves a gap in the numbers, and the server refuses the next one. So the call must be sent again, even if its error
        // handler has dealt with the failure.
        bool isCounted = !HasSeq() || IsAnswered || !error.MayPass;
        if (IsHandled(error) && isCounted) IsDone = true;
        else Error = error;
    }

    bool IsHandled(Error error)
    {
        try { return call.m_ErrorHandler?.Invoke(error) ?? false; }
        catch (Exception exception)
        {
            Log.Error($"The failure of {call.m_Uri.AbsolutePath} could not be handled", exception);
            return false;
        }
    }
}
