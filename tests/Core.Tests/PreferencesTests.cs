/*
 * Checks how player settings survive in preferences.json, and which parts of the game state follow
 * them. The tests write through LocalPlayerPrefs, put the values on disk with ForceSave, then call
 * Reload or Restart, so that later reads come from the file and not from memory. Several tests
 * harm, lock or replace the file between those two steps. The last ones turn to
 * LocalGameState.Reset and to the downloaded files that Helper deletes. The empty data folder and
 * the fixed clock come from TestGame.
 */
namespace Tyrmoria.Core.Tests;

public class PreferencesTests : TestGame
{
    static string Stored => DataFolder.File("preferences.json");

    [Fact]
    public void A_setting_belongs_to_its_server_and_survives_a_restart()
    {
        // No server is current yet, so this value is stored apart from those of s7. Once s7 is
        // chosen, the same key reads as false.
        LocalPlayerPrefs.SetBool(PlayerPrefKey.hero_rank_up_notification, true);
        LocalGameState.CurrentGameServerInfo = Server("s7");
        Assert.False(LocalPlayerPrefs.GetBool(PlayerPrefKey.hero_rank_up_notification));
        LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.map_notification, ServerTime.UtcNow);
        LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.Hard);

        // Restart also clears the current server. The first flag is therefore visible again, while
        // the time written under s7 gives way to the default passed in.
        Restart();
        Assert.True(LocalPlayerPrefs.GetBool(PlayerPrefKey.hero_rank_up_notification));
        Assert.Equal(default, LocalPlayerPrefs.GetTimeUtc(PlayerPrefKey.map_notification, default));
        LocalGameState.CurrentGameServerInfo = Server("s8");
        Assert.Equal(MissionDifficulty.Normal, LocalGameState.ChosenCampaignDifficulty);

        LocalGameState.CurrentGameServerInfo = Server("s7");
        Assert.Equal(ServerTime.UtcNow, LocalPlayerPrefs.GetTimeUtc(PlayerPrefKey.map_notification, default));
        Assert.Equal(MissionDifficulty.Hard, LocalGameState.ChosenCampaignDifficulty);
    }

    [Fact]
    public void Only_the_player_can_read_the_file()
    {
        // File.GetUnixFileMode throws on Windows, so the test has to end before it gets there.
        if (OperatingSystem.IsWindows())
        {
            Assert.Skip("The user's folders are closed to others there anyway.");
            return;
        }
        LocalPlayerPrefs.SetGlobalString("s7_user-id", "identity");
        LocalPlayerPrefs.ForceSave();
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Stored));
    }

    [Fact]
    public void A_damaged_file_gives_back_what_is_whole()
    {
        LocalPlayerPrefs.SetGlobalString("s7_user-id", "identity, with \"quotes\"");
        LocalPlayerPrefs.SetGlobalInt("fps_settings", 60);
        LocalPlayerPrefs.SetGlobalString("unite_key", "lost");
        LocalPlayerPrefs.ForceSave();
        // The copy beside the file has to go, or it could supply the value that the next lines cut
        // away.
        File.Delete(Stored + ".copy");
        string text = File.ReadAllText(Stored);
        // The text now ends where the value of unite_key would begin, so the two settings in front
        // of it are whole and this one is not.
        File.WriteAllText(Stored, text[..text.IndexOf("lost", StringComparison.Ordinal)]);

        LocalPlayerPrefs.Reload();
        Assert.Equal("identity, with \"quotes\"", LocalPlayerPrefs.GetGlobalString("s7_user-id"));
        Assert.Equal(60, LocalPlayerPrefs.GetGlobalInt("fps_settings"));
        Assert.False(LocalPlayerPrefs.HasGlobalPref("unite_key"));
        Assert.True(File.Exists(Stored + ".damaged"));
        // The alert is looked for only after a frame has run. With no texts in the content folder,
        // it shows the bare term.
        FrameLoop.Tick(0.02);
        Assert.Equal(["settings_damaged"], Device.Alerts);
        // A second read must find the same rescued values, although the test itself has saved
        // nothing since the damage.
        LocalPlayerPrefs.Reload();
        Assert.Equal(60, LocalPlayerPrefs.GetGlobalInt("fps_settings"));
        Assert.False(LocalPlayerPrefs.HasGlobalPref("unite_key"));
    }

    [Fact]
    public void A_file_that_cannot_be_read_for_a_moment_keeps_its_identities()
    {
        LocalPlayerPrefs.SetGlobalString("s7_user-id", "identity");
        LocalPlayerPrefs.ForceSave();
        // FileShare.None makes other attempts to open the file fail while the stream lives, so
        // Reload comes back without the identity.
        using (new FileStream(Stored, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            LocalPlayerPrefs.Reload();
            Assert.Null(LocalPlayerPrefs.GetGlobalString("s7_user-id"));
        }
        // This value is set while the stored ones are still unread. Saving it must not overwrite
        // the identity on disk, so after the next Reload the old one wins.
        LocalPlayerPrefs.SetGlobalString("s7_user-id", "somebody new");
        LocalPlayerPrefs.ForceSave();
        LocalPlayerPrefs.Reload();
        Assert.Equal("identity", LocalPlayerPrefs.GetGlobalString("s7_user-id"));
    }

    /// <summary>
    /// The cases are an array instead of an object, bare NUL characters, and an object whose values
    /// have a wrong type or range. In the last one the difficulty 99 falls back to Normal and the
    /// chat language 1.5 to English.
    /// </summary>
    [Theory]
    [InlineData("[1, 2]")]
    [InlineData("\0\0\0\0")]
    [InlineData("""{"music_enabled": {}, "language": "de", "s7_chosen_campaign_difficulty": 99, "chat_language": 1.5}""")]
    public void A_foreign_file_keeps_nobody_from_playing(string text)
    {
        // Nor does a place for the damaged file that is taken.
        Directory.CreateDirectory(Stored + ".damaged");
        File.WriteAllText(Stored, text);
        LocalPlayerPrefs.Reload();
        // Reset and Reload do not refresh the switches, so without this call the music switch
        // would still hold the value read in the constructor.
        LocalGameState.ReadSwitches();
        LocalGameState.CurrentGameServerInfo = Server("s7");
        Assert.Equal((true, MissionDifficulty.Normal, GameLanguage.English),
            (LocalGameState.IsMusicEnabled, LocalGameState.ChosenCampaignDifficulty, LocalGameState.GetChatLanguage()));
        LocalPlayerPrefs.SetGlobalInt("k", 3);
        LocalPlayerPrefs.ForceSave();
        LocalPlayerPrefs.Reload();
        Assert.Equal(3, LocalPlayerPrefs.GetGlobalInt("k"));
    }

    [Fact]
    public void Yes_is_1_and_nothing_else()
    {
        // The stored 2 counts as a value, so the default of true is not used, and as it is not 1
        // the answer is false. Only an absent key brings the default.
        LocalPlayerPrefs.SetGlobalInt("k", 2);
        Assert.False(LocalPlayerPrefs.GetGlobalBool("k", true));
        Assert.True(LocalPlayerPrefs.GetGlobalBool("absent", true));
        LocalPlayerPrefs.SetGlobalString("t", "no date");
        Assert.Equal(DateTime.MaxValue, LocalPlayerPrefs.GetGlobalTimeUtc("t", DateTime.MaxValue));
    }

    [Fact]
    public void A_restart_of_the_game_forgets_the_account_but_not_the_players_switches()
    {
        LocalGameState.ToggleMusicEnabled();
        LocalGameState.CurrentGameServerInfo = Server("s7");
        LocalGameState.AuthProviders.Add("google");
        LocalGameState.Reset();
        Assert.False(LocalGameState.IsMusicEnabled);
        Assert.Null(LocalGameState.CurrentGameServerInfo);
        Assert.Empty(LocalGameState.AuthProviders);
        // Reset leaves this switch alone and Dispose relies on Reset, so the music is turned back
        // on by hand.
        LocalGameState.ToggleMusicEnabled();
    }

    [Fact]
    public void One_missing_file_takes_the_whole_download_along()
    {
        string texts = Helper.GetLocalizationLocalFilePath(GameLanguage.English);
        foreach (string file in (string[])[Constants.BalanceLocalFilePath, Constants.AdOffersLocalFilePath, texts]) File.WriteAllText(file, "x");
        Helper.ValidateLocalBalanceFiles();
        Assert.True(File.Exists(Constants.BalanceLocalFilePath));

        File.Delete(texts);
        Helper.ValidateLocalBalanceFiles();
        Assert.False(File.Exists(Constants.BalanceLocalFilePath) || File.Exists(Constants.AdOffersLocalFilePath));

        // So does an update of the game, once.
        foreach (bool isUpdate in (bool[])[true, false])
        {
            // The first call in a fresh data folder counts as an update and deletes the file. The
            // second finds nothing new and leaves it.
            File.WriteAllText(Constants.BalanceLocalFilePath, "x");
            Helper.DeleteFilesOfOlderVersion();
            Assert.Equal(!isUpdate, File.Exists(Constants.BalanceLocalFilePath));
        }
    }
}
