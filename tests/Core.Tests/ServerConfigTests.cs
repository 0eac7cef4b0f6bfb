/*
 * Checks how a server document becomes the addresses, identities and keys that the client uses.
 * Most tests feed JSON to LocalGameState.UpdateServerConfig and then read the chosen server or its
 * address. Others write the settings file and the local server's file and look at what GameConfig
 * makes of them. The static state is set up afresh by TestGame, and a test that depends on the
 * current server sets it after the document has been read.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Core.Tests;

public class ServerConfigTests : TestGame
{
    /// <summary>
    /// Both s2 and s3 are marked as default, and the first one wins. The proxies of s1 and s2 end
    /// in two slashes and in one, which shows that a single trailing slash is removed.
    /// </summary>
    const string Api = """
        {"central": {"direct": "https://central/"}, "servers": {
            "s1": {"direct": "https://one", "proxy": "https://one.proxy//", "closed_to": "s2"},
            "s2": {"default": true, "proxy": "https://two.proxy/"},
            "s3": {"default": true}}}
        """;

    /// <summary>
    /// The extra members land right behind the api object, so the text passed in has to begin with
    /// its own comma.
    /// </summary>
    static JsonObject Document(string members = "") => Helper.ParseJson($$"""{"api": {{Api}} {{members}}}""");

    [Fact]
    public void The_address_comes_from_the_current_server_then_the_default_one_then_the_build()
    {
        GameConfig.Instance = GameConfig.Instance with { m_DefaultApiPath = "https://build" };
        // With no document read yet, both addresses come from the build's configuration.
        Assert.Equal(("https://build", "https://build"), (LocalGameState.GetGameServerApiPath(), LocalGameState.GetCentralServerApiPath()));
        LocalGameState.UpdateServerConfig(Document());
        // No server is current, so the default s2 is used, and its proxy because the connection
        // type has not been touched.
        Assert.Equal("https://two.proxy", LocalGameState.GetGameServerApiPath());
        LocalGameState.CurrentGameServerInfo = LocalGameState.ServerConfig!.GetServerInfo("s1");
        // One of the two trailing slashes is gone and the other stays.
        Assert.Equal("https://one.proxy/", LocalGameState.GetGameServerApiPath());
        LocalGameState.GameServerConnectionType = LocalGameState.CentralServerConnectionType = ServerConnectionType.Direct;
        Assert.Equal(("https://one", "https://central"), (LocalGameState.GetGameServerApiPath(), LocalGameState.GetCentralServerApiPath()));
    }

    [Fact]
    public void Testers_of_this_version_are_led_to_their_own_servers()
    {
        // Only the third entry fits: the first names another version and the second another
        // platform. Its own servers then replace those under api, which is why qa is the only key
        // left.
        string qa = $$"""
            , "qa": [{"client": "9.9"}, {"client": "{{AppInfo.Version}}", "ios": true},
                {"client": "{{AppInfo.Version}}", "standalone": true, "central": {}, "servers": {"qa": {} } }]
            """;
        // Here an entry for testers fits and analytics is present without a time, and the timeout
        // is 24 hours. The next document has neither and gets 168.
        LocalGameState.UpdateServerConfig(Document(qa + """, "analytics": {}"""));
        Assert.True(LocalGameState.IsQaModeActive);
        Assert.Equal(["qa"], LocalGameState.ServerConfig!.m_GameServers.Keys);
        Assert.Equal(TimeSpan.FromHours(24), LocalGameState.ServerConfig.AnalyticsUpdateGeoTimeout);

        LocalGameState.UpdateServerConfig(Document(""", "qa": [{"client": "9.9"}]"""));
        Assert.False(LocalGameState.IsQaModeActive);
        Assert.Equal(TimeSpan.FromHours(168), LocalGameState.ServerConfig.AnalyticsUpdateGeoTimeout);
    }

    [Fact]
    public void No_document_leads_to_an_open_line_but_within_this_machine()
    {
        // Plain http to another machine is dropped and leaves null, while the same scheme to the
        // loopback address is kept.
        LocalGameState.UpdateServerConfig(
            Helper.ParseJson("""{"api": {"central": {}, "servers": {"s": {"direct": "http://a", "proxy": "http://127.0.0.1:7"}}}}"""));
        Assert.Equal((null, "http://127.0.0.1:7"),
            (LocalGameState.ServerConfig!.m_GameServers["s"].m_ApiDirect, LocalGameState.ServerConfig.m_GameServers["s"].m_ApiProxy));
    }

    [Fact]
    public void What_no_client_could_use_is_left_out_or_held_in_bounds()
    {
        // Taken as hours, this geo_time would be over 89 million days, far beyond the 10.7 million
        // or so that a TimeSpan can hold, so it is held below 400 days. The negative reserve
        // becomes 0, and both unusable addresses become null without the document being refused.
        LocalGameState.UpdateServerConfig(Helper.ParseJson("""
            {"analytics": {"geo_time": 2147483647}, "balance_memory_reserve": -5,
             "api": {"central": {}, "servers": {"s": {"direct": "file:///etc", "proxy": "two words"}}}}
            """));
        ServerConfig config = LocalGameState.ServerConfig!;
        Assert.Equal((null, null, 0f), (config.m_GameServers["s"].m_ApiDirect, config.m_GameServers["s"].m_ApiProxy, config.BalanceMemoryReserveMb));
        Assert.True(config.AnalyticsUpdateGeoTimeout < TimeSpan.FromDays(400));
    }

    /// <summary>
    /// The cases lack the api object, lack the central server, or give a number where a server's
    /// object belongs.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("""{"api": {"servers": {}}}""")]
    [InlineData("""{"api": {"central": {}, "servers": {"s1": 7}}}""")]
    public void A_document_without_its_servers_is_refused_and_changes_nothing(string text)
    {
        // A good document goes in first, so that the three servers counted at the end prove the
        // refused one replaced nothing.
        LocalGameState.UpdateServerConfig(Document());
        Assert.Throws<JsonReadException>(() => LocalGameState.UpdateServerConfig(Helper.ParseJson(text)));
        Assert.Equal(3, LocalGameState.ServerConfig!.m_GameServers.Count);
    }

    /// <summary>
    /// With "identity 1" on the closed s1, that identity replaces the one of s2. With an empty one
    /// there is nothing to move, and s2 keeps "identity 2".
    /// </summary>
    [Theory]
    [InlineData("identity 1", "identity 1")]
    [InlineData("", "identity 2")]
    public void A_closed_servers_identity_moves_but_never_over_nothing(string identity, string expected)
    {
        LocalGameState.UpdateServerConfig(Document());
        LocalPlayerPrefs.SetGlobalString("s1_user-id", identity);
        LocalPlayerPrefs.SetGlobalString("s2_user-id", "identity 2");
        // s2 is not closed to another server, so the first call must do nothing and last_server_id
        // stays absent.
        LocalGameState.CurrentGameServerInfo = LocalGameState.ServerConfig!.GetServerInfo("s2");
        PrefsHelper.MoveClosedServerIdentity();
        Assert.Null(LocalPlayerPrefs.GetGlobalString("last_server_id"));

        LocalGameState.CurrentGameServerInfo = LocalGameState.ServerConfig.GetServerInfo("s1");
        PrefsHelper.MoveClosedServerIdentity();
        Assert.Equal((expected, "s2"), (LocalPlayerPrefs.GetGlobalString("s2_user-id"), LocalPlayerPrefs.GetGlobalString("last_server_id")));
        // The former identity of s2 is kept under its id in both cases, so it can still be found
        // after being replaced.
        Assert.Equal("identity 2", (string?)Helper.ParseJson(LocalPlayerPrefs.GetGlobalString("old_identities")!)["s2"]);
    }

    [Fact]
    public void The_key_comes_from_the_settings_or_from_the_server_on_this_machine()
    {
        GameConfig.Instance = new GameConfig();
        Assert.Null(GameConfig.Instance.GetClientSecret());
        Assert.Contains(Logged, line => line.Contains("signing key"));

        SafeFile.Write(GameConfig.LocalServerFile, """{"signing_key": "made here", "client_id": "id"}""");
        SafeFile.Write(GameConfig.SettingsFile, """{"support_email": "help@example.org"}""");
        // Nothing is assigned to Instance after the files are written, yet the key and id come
        // from the local server's file and the mail address from the settings.
        Assert.Equal(("made here", "id", "help@example.org"),
            (GameConfig.Instance.m_ClientSecret, GameConfig.Instance.m_ClientId, GameConfig.Instance.GetSupportEmail()));

        // No server gets the key of another one.
        SafeFile.Write(GameConfig.SettingsFile, """{"support_email": "help@example.org", "client_id": "other", "proxy": "https://far.example.org"}""");
        // The settings now name a server elsewhere, so the key of the local file is held back, and
        // the client id of the settings comes before the local one.
        GameConfig far = GameConfig.Load(GameConfig.SettingsFile, GameConfig.LocalServerFile);
        Assert.Equal(("https://far.example.org", null, "other"), (far.m_Server, far.m_ClientSecret, far.m_ClientId));

        // Back on the local server, the id from its own file counts again instead of "other",
        // while the support address from the settings stays.
        GameConfig.UseLocalServer("http://127.0.0.1:5");
        Assert.Equal(("id", "http://127.0.0.1:5", "help@example.org"),
            (GameConfig.Instance.m_ClientId, GameConfig.Instance.GetFallbackApiPathProxy(), GameConfig.Instance.GetSupportEmail()));
    }

    [Fact]
    public void A_server_that_was_named_is_remembered_and_gets_no_key_of_this_machine()
    {
        SafeFile.Write(GameConfig.LocalServerFile, """{"signing_key": "made here", "client_id": "id"}""");
        GameConfig.UseServer("https://castle.example.org");
        // The second round reads Instance again, to show that the address lasts and that no local
        // key slips in on a later read.
        for (int i = 0; i < 2; i++)
            Assert.Equal(("https://castle.example.org", null, null),
                (GameConfig.Instance.m_DefaultApiPath, GameConfig.Instance.m_ClientSecret, GameConfig.Instance.m_DoorPass));

        // A loopback address does get the local key, and the door pass is derived from that key.
        GameConfig.UseServer("http://127.0.0.1:5");
        Assert.Equal(("made here", DoorPass.OfHost("made here")), (GameConfig.Instance.m_ClientSecret, GameConfig.Instance.m_DoorPass));
        // Path and query do not matter to IsServer, but the port does: 5 is this server and 6 is
        // not.
        Assert.True(GameConfig.Instance.IsServer(new Uri("http://127.0.0.1:5/profile?token=1")));
        Assert.False(GameConfig.Instance.IsServer(new Uri("http://127.0.0.1:6/profile")));
    }

    /// <summary>A friend's server that calls itself like the player's own one would be told who the player is there, and could take that away.</summary>
    [Fact]
    public void No_joined_server_takes_the_place_of_another()
    {
        const string document = """
            {"api": {"central": {"proxy": "https://a"}, "servers": {"local-1": {"proxy": "https://a", "default": true, "closed_to": "local-2"}}}}
            """;
        LocalGameState.UpdateServerConfig(Helper.ParseJson(document));
        Assert.Equal("local-1", LocalGameState.ServerConfig!.GetDefaultServer()!.m_Id);
        // Add returns false for a name already in the set. Starting from the names in the plain
        // document, three rounds must bring six new ones, even though the document and address
        // stay the same and one fingerprint is null.
        HashSet<string> names = ["local-1", "local-2"];
        foreach (string? fingerprint in (string?[])[new string('a', 64), new string('b', 64), null])
        {
            GameConfig.UseServer(new JoinedServer("https://castle.example.org", fingerprint, DoorPass.New(), "me", ""));
            LocalGameState.UpdateServerConfig(Helper.ParseJson(document));
            GameServerInfo server = LocalGameState.ServerConfig!.GetDefaultServer()!;
            Assert.True(names.Add(server.m_Id) && names.Add(server.m_ClosedTo!));
        }
    }

    /// <summary>
    /// A refused address never reaches the device, so OpenedUrl stays null. On Unix, .NET takes a
    /// path such as /bin/sh for an absolute file address, so asking whether the address is absolute
    /// would not be enough.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/policy", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("steam://run/1", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("", false)]
    public void Only_web_pages_are_opened(string url, bool isOpened)
    {
        PlatformPlugins.OpenUrl(url);
        Assert.Equal(isOpened ? url : null, Device.OpenedUrl);
    }
}
