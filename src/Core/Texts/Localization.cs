using System.Runtime.InteropServices;

namespace Tyrmoria.Core;

/// <summary>
/// Turns terms ("guild_type_open") into the player's language at the moment they are shown. It looks into the texts that
/// were downloaded for the language, then into those that ship with the game, then into single ones fetched on demand.
/// </summary>
public sealed partial class Localization : Singleton<Localization>, IGameManager
{
    public const string KeyDownloadingText = "downloading_text";
    const string TooltipPrefix = "loader_tooltips";

    /// <summary>Raised when missing texts have arrived. Mails that show a placeholder must ask for their texts again.</summary>
    public static event Action? OnTranslationsDownloaded;

    readonly Dictionary<string, string> m_Texts = [];
    readonly Dictionary<string, string> m_TextsFallback = [];
    readonly Dictionary<string, string> m_DownloadedTexts = [];
    readonly List<string> m_LoadingTooltips = [];
    readonly List<string> m_TextsToDownload = [];
    readonly HashSet<string> m_DownloadingTexts = [];
    int m_LoaderTooltipIndex;
    bool m_HasFallback;

    public Localization() => GenericGameManager.Instance.AddManager(this);

    public GameLanguage ActiveLanguage { get; private set; } = GetUserPreferredLanguage();

    /// <summary>The term's text, or the term itself.</summary>
    public static string Get(string term)
    {
        TryGetTranslation(term, out string text);
        return text;
    }

    /// <summary>The term's text with the values in its placeholders. A translation with a wrong placeholder is shown as it is.</summary>
    public static string Format(string term, params ReadOnlySpan<object?> values)
    {
        string text = Get(term);
        try { return string.Format(GroupedNumbers.Shared, text, values); }
        catch (FormatException)
        {
            Log.Error($"The text of '{term}' has places that nothing fills: {text}");
            return text;
        }
    }

    /// <summary>Like <see cref="Get"/>, but an unknown text is requested from the server, and the caller has to ask again later.</summary>
    public static bool TryGet(string? term, out string text)
    {
        text = "";
        if (string.IsNullOrEmpty(term) || TryGetTranslation(term, out text)) return true;
        if (term != KeyDownloadingText)
        {
            Instance.DownloadTerm(term);
            text = Get(KeyDownloadingText);
        }
        return false;
    }

    public static bool TryGetTranslation(string term, out string text)
    {
        Localization texts = Instance;
        if (texts.m_Texts.TryGetValue(term, out text!) || texts.TryGetFallback(term, out text)
            || texts.m_DownloadedTexts.TryGetValue(term, out text!)) return true;
        text = term;
        return false;
    }

    /// <summary>Reads the downloaded texts of the active language. Without them the shipped ones are used.</summary>
    public static void Init() => Instance.Load();

    /// <summary>Takes effect with the next <see cref="Init"/>.</summary>
    public static void SetActiveLanguage(GameLanguage language, bool save)
    {
        Instance.ActiveLanguage = language;
        if (!save) return;
        LocalPlayerPrefs.SetGlobalInt(GlobalPlayerPrefKey.language, (int)language);
        LocalPlayerPrefs.ForceSave();
    }

    /// <summary>The next tip of the loading screen. They come in a shuffled order, which is then repeated.</summary>
    public static string GetLoaderRandomTooltip() => Instance.NextTooltip();

    /// <summary>Every character that the fonts must be able to draw.</summary>
    public static HashSet<char> GetUsingCharacters() => [.. Instance.m_Texts.Values.SelectMany(text => text)];

    public void Reset()
    {
        m_Texts.Clear();
        m_TextsFallback.Clear();
        m_HasFallback = false;
        m_DownloadedTexts.Clear();
        m_LoadingTooltips.Clear();
        m_TextsToDownload.Clear();
        m_DownloadingTexts.Clear();
        m_LoaderTooltipIndex = 0;
        (m_Habits, m_TimeUnits) = (null, null);
    }

    void Load()
    {
        m_Texts.Clear();
        (m_Habits, m_TimeUnits) = (null, null);
        Dictionary<string, string> english = TextsFile.ReadLocal(GameLanguage.English);
        Dictionary<string, string> active = ActiveLanguage == GameLanguage.English ? english : TextsFile.ReadLocal(ActiveLanguage);
        foreach ((string term, string text) in active)
            m_Texts[term] = text.Length > 0 ? text : english.GetValueOrDefault(term) is { Length: > 0 } borrowed ? borrowed : term;
    }

    bool TryGetFallback(string term, out string text)
    {
        if (!m_HasFallback) InitFallback();
        return m_TextsFallback.TryGetValue(term, out text!);
    }

    void InitFallback()
    {
        // Set first, so that a faulty file is read and reported only once.
        m_HasFallback = true;
        (m_Habits, m_TimeUnits) = (null, null);
        m_LoadingTooltips.Clear();
        foreach (string locale in new HashSet<string> { "en", GetLocaleKey(ActiveLanguage) })
            foreach ((string term, string text) in locale == "en" && s_English is { } begun ? begun.GetAwaiter().GetResult() : Shipped(locale))
                if (text.Length > 0) m_TextsFallback[term] = text;
                else m_TextsFallback.TryAdd(term, term);

        foreach ((string term, string text) in m_TextsFallback)
            if (term.StartsWith(TooltipPrefix, StringComparison.Ordinal)) m_LoadingTooltips.Add(text);
        m_LoaderTooltipIndex = 0;
        Random.Shared.Shuffle(CollectionsMarshal.AsSpan(m_LoadingTooltips));
    }

    static Task<Dictionary<string, string>>? s_English;

    /// <summary>Begins to read the English texts on another thread: they are the fallback for every language, and the first text of all needs them.</summary>
    public static void ReadAhead() => s_English = Task.Run(static () => Shipped("en"));

    static Dictionary<string, string> Shipped(string locale) => TextsFile.Read(TextsFile.Of(locale));

    string NextTooltip()
    {
        if (!m_HasFallback) InitFallback();
        if (m_LoadingTooltips.Count == 0) return "";
        string tip = m_LoadingTooltips[m_LoaderTooltipIndex % m_LoadingTooltips.Count];
        m_LoaderTooltipIndex = (m_LoaderTooltipIndex + 1) % m_LoadingTooltips.Count;
        return tip;
    }
}
