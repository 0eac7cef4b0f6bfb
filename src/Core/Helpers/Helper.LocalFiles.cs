namespace Tyrmoria.Core;

public static partial class Helper
{
    public static string GetLocalizationLocalFilePath(GameLanguage language) =>
        DataFolder.File($"texts_{Localization.GetLocaleKey(language)}.json");

    /// <summary>The downloaded balance and texts belong together: when one file is missing, all go.</summary>
    public static void ValidateLocalBalanceFiles()
    {
        if (!File.Exists(Constants.BalanceLocalFilePath) || Localization.SupportedTranslations.Any(language => !File.Exists(GetLocalizationLocalFilePath(language))))
            DeleteLocalBalanceFiles();
    }

    public static void DeleteLocalBalanceFiles()
    {
        Log.Warning(">>>   DeleteLocalBalanceFiles   <<<");
        Delete(Constants.BalanceLocalFilePath);
        Delete(Constants.AdOffersLocalFilePath);
        foreach (GameLanguage language in Localization.SupportedTranslations) Delete(GetLocalizationLocalFilePath(language));
    }

    /// <summary>An updated game never reads the files of an older one. The version is noted last, so a crash in between repeats the work.</summary>
    public static void DeleteFilesOfOlderVersion()
    {
        string version = LocalGameState.GetApplicationVersion();
        if (LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.app_version) == version) return;
        DeleteLocalBalanceFiles();
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.app_version, version);
        LocalPlayerPrefs.ForceSave();
    }

    static void Delete(string file)
    {
        // A folder that was never made holds no file either, which File.Delete would call an error.
        if (File.Exists(file)) File.Delete(file);
    }
}
