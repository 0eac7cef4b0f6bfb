namespace Tyrmoria.DevTools;

/// <summary>
/// What the client's core does before there is any screen:
/// core [--language de] [--server s1] [--difficulty Hard] [--text TERM]
/// </summary>
static class CoreCommand
{
    public static int Run(string[] words)
    {
        string? Option(string name) => Array.IndexOf(words, "--" + name) is >= 0 and var at && at + 1 < words.Length ? words[at + 1] : null;

        // Not the player's own settings, but they stay from run to run like those.
        DataFolder.Root = Path.Combine(DataFolder.Root, "devtools");
        LocalGameState.UpdateServerConfig(Helper.ParseJson("""{"api": {"central": {}, "servers": {"s1": {"name": "Bramblewood"}, "s2": {"name": "Ninth Lamp"}}}}"""));
        if (LocalGameState.ServerConfig!.GetServerInfo(Option("server") ?? "s1") is not { } server)
        {
            Console.WriteLine($"Servers: {string.Join(", ", LocalGameState.ServerConfig.m_GameServers.Keys)}");
            return 2;
        }
        LocalGameState.CurrentGameServerInfo = server;
        if (Option("language") is { } locale) Localization.SetActiveLanguage(Localization.GetGameLanguageFromSystemLanguage(locale), save: false);

        ShowTexts(Option("text"));
        ShowFormats();
        ShowSetting(server, Option("difficulty"));
        ShowFailure();
        LocalPlayerPrefs.ForceSave();
        return 0;
    }

    static void ShowTexts(string? term)
    {
        Heading($"Texts in {Localization.Instance.ActiveLanguage}; a missing one is shown in English, an unknown one as its term");
        foreach (string shown in term is null ? ["human_race", "status_online", "no_such_term"] : (string[])[term]) Line(shown, Localization.Get(shown));
    }

    static void ShowFormats()
    {
        Heading("Countdowns and numbers");
        TimeSpan span = new(1, 23, 59, 30);
        Line("until the season ends", UIHelper.TimeFormatterDayHour(span));
        Line("until the market refills", UIHelper.TimeFormatterHourMinSec(span / 50));
        Line("gold", UIHelper.FormatLongNumber(1234567));
        Line("last seen", UIHelper.FormatOnlineStatus(ServerTime.UtcNow.AddHours(-3)));
    }

    static void ShowSetting(GameServerInfo server, string? difficulty)
    {
        Heading($"The campaign's difficulty on {server.m_Name}, kept for each server");
        Line("kept from the last run", LocalGameState.ChosenCampaignDifficulty.ToString());
        if (difficulty is null) return;
        LocalGameState.UpdateChosenCampaignDifficulty(Helper.ParseEnum(difficulty, MissionDifficulty.Normal, ignoreCase: true));
        Line("from now on", LocalGameState.ChosenCampaignDifficulty.ToString());
    }

    static void ShowFailure()
    {
        Heading("A login that nobody answers: what the player may copy, and what the server gets to read");
        Error? failure = null;
        NetworkRequest call = NetworkRequest.Post("http://127.0.0.1:1/auth/guest?token=MY-TOKEN", """{"id": "MY-IDENTITY", "locale": "en"}""", null, error =>
        {
            failure = error;
            return true;
        });
        call.MaxCallbackRepeats = 1;
        RequestsManager.Instance.SendWithoutOrder(call);
        if (!FrameLoop.RunUntil(() => failure is not null, TimeSpan.FromSeconds(30))) return;
        Console.WriteLine(failure!.DumpDebugInfo(onlyErrorDump: false));
        Console.WriteLine(Helper.WriteJson(failure.DumpDetailsToJson()));
    }

    static void Heading(string text) => Console.WriteLine($"\n{text}");
    static void Line(string what, string text) => Console.WriteLine($"  {what,-26}{text}");
}
