namespace Tyrmoria.Core;

public static partial class Helper
{
    public static string GetLocalizationLocalFilePath(GameLanguage language) =>
        DataFolder.File($"texts_{Localization.GetLocaleKey(language)}.json");

    /// <summary>The downloaded balance and texts belong together: when one file is missing, all are deleted.</summary>
    public static void ValidateLocalBalanceFiles()
    {
        if (!File.Exists(Constants.BalanceLocalFilePath)
            || Localization.SupportedTranslations.Any(language => !File.Exists(GetLocalizationLocalFilePath(language))))
            DeleteLocalBalanceFiles();
    }

    public static void DeleteLocalBalanceFiles()
    {
        string[] files =
        [
            Constants.BalanceLocalFilePath, Constants.AdOffersLocalFilePath, .. Localization.SupportedTranslations.Select(GetLocalizationLocalFilePath)
        ];
        foreach (string file in files.Where(File.Exists))
        {
            Log.Warning($"{file} belongs to another balance and is deleted");
            try { File.Delete(file); }
            // The right file is written over it later. If that fails too, the player is told then.
            catch (Exception reason) when (reason is IOException or UnauthorizedAccessException) { Log.Warning($"It stays: {reason.Message}"); }
        }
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
}
