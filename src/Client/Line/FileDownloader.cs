/*
 * Fetches a file through an HttpTransfer and repeats failed attempts after a pause. Download
 * starts the first attempt, Finish either schedules SendAgain or reports the end, and Abort ends
 * everything without a report. The active transfer stays set during the pause, so a second
 * Download is ignored until then.
 */
using System.Collections;

namespace Tyrmoria.Client;

/// <summary>Downloads one file at a time. It gives up when no more data arrives, however long the whole file takes.</summary>
public sealed class FileDownloader
{
    HttpTransfer? m_ActiveRequest;
    Action<HttpTransfer, byte[]?>? m_CallbackResponse;
    Routine? m_Repeat;
    int m_CallbackRepeatsCounter;
    double m_LastProgressTime;

    public bool IsActive() => m_ActiveRequest is not null;

    /// <param name="finished">Called with the last transfer, and the file or null.</param>
    public void Download(string url, Action<long, long?>? progress, Action<HttpTransfer, byte[]?> finished)
    {
        if (IsActive()) return;
        m_CallbackResponse = finished;
        m_CallbackRepeatsCounter = 0;
        m_LastProgressTime = GameTime.RealtimeSinceStartup;
        Send(new Uri(url), progress);
    }

    public void Abort()
    {
        // The repeat is stopped too, or a pause that is under way would end in a new transfer.
        m_Repeat?.Stop();
        m_ActiveRequest?.Abort();
        m_ActiveRequest = null;
        m_CallbackResponse = null;
    }

    void Send(Uri address, Action<long, long?>? progress)
    {
        m_ActiveRequest = new HttpTransfer(address, HttpMethod.Get)
        {
            IsPatient = true,
            Completed = transfer => Finish(transfer, progress),
            Progress = (received, all) =>
            {
                // Repeats don't reset this time, only data does, so silence adds up across
                // attempts.
                m_LastProgressTime = GameTime.RealtimeSinceStartup;
                progress?.Invoke(received, all);
            },
        };
        m_ActiveRequest.Send();
    }

    IEnumerator SendAgain(Uri address, Action<long, long?>? progress)
    {
        // The counter grows after use: the first pause is computed from 0, the second from 1.
        yield return Wait.RealSeconds(RequestsGlobalSettings.PauseBeforeRepeat(m_CallbackRepeatsCounter++));
        Send(address, progress);
    }

    void Finish(HttpTransfer transfer, Action<long, long?>? progress)
    {
        // With a limit of 3, the counter permits repeats at 0, 1 and 2.
        bool canRepeat = m_CallbackRepeatsCounter < RequestsGlobalSettings.MaxCallbackRepeats
            && GameTime.RealtimeSinceStartup - m_LastProgressTime < RequestsGlobalSettings.CallbackRepeatTimeout;
        if (!transfer.IsSuccess && canRepeat)
        {
            m_Repeat = Routines.Start(SendAgain(transfer.Address, progress));
            return;
        }
        Action<HttpTransfer, byte[]?>? finished = m_CallbackResponse;
        // Cleared before the callback, so that it can start the next download itself.
        m_ActiveRequest = null;
        m_CallbackResponse = null;
        finished?.Invoke(transfer, transfer.IsSuccess ? transfer.Content : null);
    }
}
