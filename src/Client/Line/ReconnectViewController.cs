/*
 * Shows the overlay when UpdateView reports a wait above the acceptable time, and starts a routine
 * that hides it again. UpdateView keeps storing the newest wait while the overlay is visible, and
 * the routine reads that value to decide when to stop.
 */
using System.Collections;

namespace Tyrmoria.Client;

/// <summary>The overlay "Reconnecting...": it appears when a call takes long, and stays long enough to be read.</summary>
public sealed class ReconnectViewController : Behaviour, IReconnectViewController
{
    double m_LastShowTime;
    float m_RequestExecutionTime;

    public ITextField? m_Text { get; set; }

    protected override void Start()
    {
        if (m_Text is null) return;
        string text = Localization.Get("error_connection");
        m_Text.Text = text.Length > 0 ? text : "Reconnecting... Do not close the game.";
    }

    public void UpdateView(float maxProcessingRequestTime)
    {
        if (RequestsGlobalSettings.DisableReconnectView)
        {
            Hide();
            return;
        }
        m_RequestExecutionTime = maxProcessingRequestTime;
        if (Object.ActiveSelf || maxProcessingRequestTime <= RequestsGlobalSettings.AcceptableRequestProcessingTime) return;
        Object.SetActive(true);
        m_LastShowTime = GameTime.RealtimeSinceStartup;
        StartRoutine(HideWhenOver());
    }

    public void Hide() => Object.SetActive(false);

    IEnumerator HideWhenOver()
    {
        // Both conditions must end, and they are checked about once a second. With the defaults of
        // 10 and 3 seconds, a call answered one second after the overlay appeared leaves it up for
        // about two more.
        while (m_RequestExecutionTime >= RequestsGlobalSettings.AcceptableRequestProcessingTime
            || GameTime.RealtimeSinceStartup - m_LastShowTime < RequestsGlobalSettings.ReconnectMinDisplayTime)
            yield return Wait.RealSeconds(1);
        Hide();
    }
}
