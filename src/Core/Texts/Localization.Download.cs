using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

public sealed partial class Localization
{
    const float RetryAfterSeconds = 30;

    double m_NextDownloadTime;

    /// <summary>Null if missing texts can't be fetched yet. They wait until they can.</summary>
    public static ITextLine? Line { get; set; }

    void DownloadTerm(string term)
    {
        if (!m_DownloadingTexts.Contains(term) && !m_TextsToDownload.Contains(term)) m_TextsToDownload.Add(term);
    }

    /// <summary>All terms that were asked for within one frame go out in one request.</summary>
    protected internal override void Update()
    {
        if (m_TextsToDownload.Count > 0 && Line is not null && GameTime.RealtimeSinceStartup >= m_NextDownloadTime) AskForTexts();
    }

    // A method of its own: the callbacks below capture the terms, which would allocate memory in each frame.
    void AskForTexts()
    {
        string[] terms = [.. m_TextsToDownload];
        m_TextsToDownload.Clear();
        m_DownloadingTexts.UnionWith(terms);
        Line!.Fetch(string.Join(',', terms), GetLocaleKey(ActiveLanguage), reply => OnDownloadTranslations(terms, reply), () => AskAgainLater(terms));
    }

    void OnDownloadTranslations(string[] asked, JsonObject reply)
    {
        string locale = GetLocaleKey(ActiveLanguage);
        foreach (string term in asked)
        {
            m_DownloadingTexts.Remove(term);
            string? text = reply[term] is JsonObject languages && languages[locale] is JsonValue value ? value.ToString() : null;
            // A term that the server does not know either is shown itself, so that it isn't requested again.
            m_DownloadedTexts.TryAdd(term, string.IsNullOrEmpty(text) ? term : text);
        }
        OnTranslationsDownloaded?.Invoke();
    }

    void AskAgainLater(string[] terms)
    {
        m_NextDownloadTime = GameTime.RealtimeSinceStartup + RetryAfterSeconds;
        foreach (string term in terms)
            if (m_DownloadingTexts.Remove(term)) DownloadTerm(term);
    }
}
