namespace Tyrmoria.Core;

public sealed partial class Localization
{
    static readonly (GameLanguage Language, string Locale)[] s_Locales =
    [
        (GameLanguage.English, "en"),
        (GameLanguage.French, "fr"),
        (GameLanguage.Deutch, "de"),
        (GameLanguage.Italian, "it"),
        (GameLanguage.Japanese, "ja"),
        (GameLanguage.Korean, "ko"),
        (GameLanguage.Poland, "pl"),
        (GameLanguage.BrazilPortugal, "pt"),
        (GameLanguage.Russian, "ru"),
        (GameLanguage.Spanish, "es"),
        (GameLanguage.Vietnamese, "vi"),
        (GameLanguage.ChineseSimplified, "ch"),
        (GameLanguage.ChineseTraditional, "zhhant"),
    ];

    /// <summary>All languages that players may chat in, also those that the game isn't translated into.</summary>
    public static IReadOnlyList<GameLanguage> Languages { get; } = [.. s_Locales.Select(static item => item.Language)];

    /// <summary>The languages whose texts ship with the game.</summary>
    public static IReadOnlyList<GameLanguage> SupportedTranslations =>
        [.. s_Locales.Where(item => item.Language == GameLanguage.English || ContentFolder.Exists(TextsFile.Of(item.Locale))).Select(item => item.Language)];

    public static string GetLocaleKey(GameLanguage language) => Array.Find(s_Locales, item => item.Language == language).Locale ?? "en";

    /// <summary>Null for a language that the game isn't translated into.</summary>
    public static GameLanguage? FindLanguage(string? locale) =>
        SupportedTranslations.Where(language => GetLocaleKey(language) == locale).Select(static language => (GameLanguage?)language).FirstOrDefault();

    /// <summary>The language that the player chose, else the system's; English if the game isn't translated into it.</summary>
    public static GameLanguage GetUserPreferredLanguage()
    {
        GameLanguage wanted = (GameLanguage)LocalPlayerPrefs.GetGlobalInt(GlobalPlayerPrefKey.language);
        // Nothing chosen, or a language that has gone since.
        if (!SupportedTranslations.Contains(wanted)) wanted = GetGameLanguageFromSystemLanguage(PlatformPlugins.Current.LanguageTag);
        return SupportedTranslations.Contains(wanted) && CanBeWritten(wanted) ? wanted : GameLanguage.English;
    }

    /// <summary>Whether this machine has a font for a language: a player who sees only boxes couldn't choose another one.</summary>
    public static Func<GameLanguage, bool> CanBeWritten { get; set; } = static _ => true;

    /// <summary>Some letters of the languages for which not every machine has a font.</summary>
    public static string LettersOf(GameLanguage language) => language switch
    {
        GameLanguage.Japanese => "かな漢字",
        GameLanguage.Korean => "한글",
        GameLanguage.ChineseSimplified => "简体",
        GameLanguage.ChineseTraditional => "繁體",
        _ => ""
    };

    /// <param name="languageTag">As systems name languages: "pt-BR", "zh-Hant-TW".</param>
    public static GameLanguage GetGameLanguageFromSystemLanguage(string languageTag)
    {
        string[] parts = languageTag.ToLowerInvariant().Split('-', '_');
        return parts[0] switch
        {
            "zh" => parts.Any(part => part is "hant" or "tw" or "hk" or "mo") ? GameLanguage.ChineseTraditional : GameLanguage.ChineseSimplified,
            "be" or "uk" => GameLanguage.Russian,
            _ => Array.Find(s_Locales, item => item.Locale == parts[0]) is { Locale: not null } found ? found.Language : GameLanguage.English,
        };
    }

    /// <summary>The language's English name, which the servers store for each player.</summary>
    public static string GetSystemLanguageName(string languageTag) => NameOf(GetGameLanguageFromSystemLanguage(languageTag));

    /// <summary>The language with such a name, or English.</summary>
    public static GameLanguage FindBySystemName(string? name) => Languages.FirstOrDefault(language => NameOf(language) == name, GameLanguage.English);

    static string NameOf(GameLanguage language) => language switch
    {
        GameLanguage.Deutch => "German",
        GameLanguage.Poland => "Polish",
        GameLanguage.BrazilPortugal => "Portuguese",
        _ => language.ToString()
    };
}
