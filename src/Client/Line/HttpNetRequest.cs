/*
 * Carries one attempt of a call over an HttpTransfer and translates its outcome into the fields of
 * the base class. Send copies the call's settings into the transfer, and Record fills in the
 * result when the transfer completes. An object sends once; another attempt needs a new one.
 */
using System.Globalization;

namespace Tyrmoria.Client;

/// <summary>An attempt over HTTP.</summary>
public sealed class HttpNetRequest(NetworkRequest call, int seq, string? hmac) : NetRequestImpl(call, seq, hmac)
{
    HttpTransfer? m_Request;

    public override void Send()
    {
        if (m_Request is not null) return;
        // The number and the signature go out together or not at all: -1 or an empty signature
        // leaves both headers out.
        m_Request = new HttpTransfer(NetworkRequest.m_Uri, NetworkRequest.m_Method)
        {
            Body = NetworkRequest.m_Body,
            Headers = m_Seq == -1 || string.IsNullOrEmpty(m_Hmac) ? [] : [("seq", m_Seq.ToString(CultureInfo.InvariantCulture)), ("hmac", m_Hmac)],
            ConnectTimeout = NetworkRequest.ConnectTimeout,
            Timeout = NetworkRequest.Timeout,
            IsListening = NetworkRequest.IsListening,
            Completed = Record,
        };
        Status = NetworkRequestStatus.Processing;
        m_Request.Send();
    }

    /// <summary>
    /// An aborted transfer drops its callback, so Record doesn't run and Status stays as it was.
    /// </summary>
    public override void Abort() => m_Request?.Abort();

    void Record(HttpTransfer transfer)
    {
        ExecutionTime = transfer.ExecutionTime;
        switch (transfer.State)
        {
            // Any reply ends here: a 503 gives FinishedError with its code and text, whereas a
            // broken connection gives Error without a code.
            case HttpTransferState.Finished:
                StatusCode = transfer.StatusCode;
                ResponseText = transfer.Text;
                // -1 means that the server didn't tell the length.
                ContentLength = transfer.ContentLength ?? -1;
                Status = transfer.IsSuccess ? NetworkRequestStatus.FinishedSuccess : NetworkRequestStatus.FinishedError;
                break;
            case HttpTransferState.ConnectionTimedOut:
                Status = NetworkRequestStatus.TimeOut;
                ErrorMessage = "Connection Timed Out!";
                break;
            case HttpTransferState.TimedOut:
                Status = NetworkRequestStatus.TimeOut;
                ErrorMessage = "Processing the request Timed Out!";
                break;
            default:
                Status = NetworkRequestStatus.Error;
                ErrorMessage = $"Request Finished with Error! {transfer.Exception?.ToString() ?? "No Exception"}";
                break;
        }
    }
}
