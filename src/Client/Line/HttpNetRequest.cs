using System.Globalization;

namespace Tyrmoria.Client;

/// <summary>An attempt over HTTP.</summary>
public sealed class HttpNetRequest : NetRequestImpl
{
    HttpTransfer? m_Request;

    public override void Send()
    {
        if (m_Request is not null || NetworkRequest is not { } call) return;
        m_Request = new HttpTransfer(call.m_Uri, call.m_Method)
        {
            Body = call.m_Body,
            Headers = m_Seq == -1 || string.IsNullOrEmpty(m_Hmac) ? [] : [("seq", m_Seq.ToString(CultureInfo.InvariantCulture)), ("hmac", m_Hmac)],
            ConnectTimeout = call.ConnectTimeout,
            Timeout = call.Timeout,
            IsListening = call.IsListening,
            Completed = Record,
        };
        Status = NetworkRequestStatus.Processing;
        m_Request.Send();
    }

    public override void Abort() => m_Request?.Abort();

    public override void Reset()
    {
        base.Reset();
        m_Request = null;
    }

    void Record(HttpTransfer transfer)
    {
        ExecutionTime = transfer.ExecutionTime;
        switch (transfer.State)
        {
            case HttpTransferState.Finished:
                StatusCode = transfer.StatusCode;
                ResponseText = transfer.Text;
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
