namespace Tyrmoria.Client;

/// <summary>How far one attempt to send a call has come.</summary>
public enum NetworkRequestStatus
{
    Initial = 0,
    Processing = 1,
    /// <summary>A reply with a success status.</summary>
    FinishedSuccess = 2,
    /// <summary>A reply with any other status.</summary>
    FinishedError = 3,
    /// <summary>No reply: the connection failed or was given up.</summary>
    Error = 4,
    TimeOut = 5,
}
