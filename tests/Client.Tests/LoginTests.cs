/*
 * Plays logins against a fake server in the same process: as a guest, through a platform, and with
 * the central server that knows where an account lives. The constructor points both the default
 * address and the game server at the fake one, so this must happen before any request. A test
 * queues replies, logs in with LogInAsGuest or LogInWith, which run frames until an end is
 * reached, and then reads the sent bodies with Sent. What has to survive a restart is kept in the
 * preferences.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Client.Tests;

public class LoginTests : TestGame
{
    readonly FakeServer m_Server = new();

    public LoginTests()
    {
        // The configuration is replaced by a changed copy, and server s1 gets the same address as
        // its proxy, so login and game calls end up at the same fake server.
        GameConfig.Instance = GameConfig.Instance with { m_DefaultApiPath = m_Server.Address };
        LocalGameState.CurrentGameServerInfo = Server("s1", $$"""{"proxy": "{{m_Server.Address}}"}""");
    }

    public override void Dispose()
    {
        m_Server.Dispose();
        base.Dispose();
    }

    static Authenticator Login => Authenticator.Instance;

    /// <summary>Signs in whenever it is told to.</summary>
    sealed class Platform(string identity) : IIdentitySource
    {
        public int Asked;
        /// <summary>
        /// Holds only the latest question; a test that needs an earlier one must take it out before
        /// asking again.
        /// </summary>
        public Action<PlatformIdentity?>? Waiting;
        public bool AnswersAtOnce = true;

        /// <summary>
        /// Either answers before it returns or leaves the callback in Waiting, so that a test can
        /// choose when and in what order answers come.
        /// </summary>
        public void SignIn(Action<PlatformIdentity?> done)
        {
            Asked++;
            if (AnswersAtOnce) done(new PlatformIdentity(identity));
            else Waiting = done;
        }
    }

    /// <summary>
    /// Gives null for a successful login and otherwise the error. The callbacks run during the
    /// frames, so the wait ends with either of them, and after ten seconds without one the test
    /// fails.
    /// </summary>
    Error? LogInAsGuest()
    {
        Error? failure = null;
        bool isDone = false;
        Login.AuthenticateWithGuest(() => isDone = true, error => { failure = error; return true; });
        Assert.True(FrameLoop.RunUntil(() => isDone || failure is not null, TimeSpan.FromSeconds(10)));
        return failure;
    }

    Error? LogInWith(AuthMode mode)
    {
        Error? failure = null;
        bool isDone = false;
        Login.AuthenticateWithProvider(mode, () => isDone = true, error => failure = error);
        // Waits for the ordered requests as well, so that calls which follow a login don't run
        // into the next step.
        Assert.True(FrameLoop.RunUntil(() => (isDone || failure is not null) && !RequestsManager.Instance.HasAnyOrderedRequests(), TimeSpan.FromSeconds(10)));
        return failure;
    }

    /// <summary>
    /// Counts the calls to all addresses in their order of arrival, so index 1 is the second call
    /// of the whole test.
    /// </summary>
    JsonObject Sent(int index) => Helper.ParseJson(m_Server.Calls.ElementAt(index).Body);

    [Fact]
    public void A_guest_is_known_again_on_the_same_server()
    {
        m_Server.Answers("/auth/guest",
            (200, """{"token": "t1", "id": "guest 1", "all_providers": [{"provider": "fb"}], "identity": {"provider": "fb", "id": "7"}}"""),
            (200, """{"token": "t2", "id": "guest 1"}"""));
        Assert.Null(LogInAsGuest());
        Assert.Equal(("t1", "7", true), (RequestsManager.Instance.Token, Login.FacebookId, LocalGameState.HasConnectedProvider("fb")));
        // Nobody is known yet at the first login, so the id is sent empty and the server has to
        // give one.
        Assert.Equal(("English", null), ((string?)Sent(0)["locale"], Sent(0)["id"]));

        // Only what was saved is left after this, and the server has to be chosen again before a
        // login.
        Restart();
        LocalGameState.CurrentGameServerInfo = Server("s1", $$"""{"proxy": "{{m_Server.Address}}"}""");
        Assert.Equal("s1", LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.last_server_id));
        Assert.Null(LogInAsGuest());
        Assert.Equal("guest 1", (string?)Sent(1)["id"]);
        // The second reply names no provider, so those of the first one are replaced and not kept.
        Assert.False(LocalGameState.HasConnectedProvider("fb"));
        Assert.Null(Login.FacebookId);
    }

    [Fact]
    public void Somebody_new_who_opens_two_games_at_once_has_one_castle()
    {
        Assert.Null(Authenticator.GetCurrentServerIdentityId());
        // The other game is quicker.
        new PreferenceFile(DataFolder.File("preferences.json")).SetIfFirst(PrefsHelper.GetIdentityIdKey("s1"), "guest 1");
        // The first reply offers guest 2, but the preferences already name guest 1 by then. The
        // game gives up guest 2 with its token and logs in again as guest 1, which brings t3.
        m_Server.Answers("/auth/guest", (200, """{"token": "t2", "id": "guest 2"}"""), (200, """{"token": "t3", "id": "guest 1"}"""));
        Assert.Null(LogInAsGuest());
        Assert.Equal((null, "guest 1", null), (Sent(0)["id"], (string?)Sent(1)["id"], Sent(1)["token"]));
        Assert.Equal(("t3", "guest 1"), (RequestsManager.Instance.Token, Authenticator.GetCurrentServerIdentityId()));
    }

    /// <summary>Each login of somebody unknown begins another castle on the server: it must not go on for ever.</summary>
    [Fact]
    public void A_login_is_repeated_once_at_most()
    {
        m_Server.Answers("/auth/guest", (200, """{"token": "t1", "id": "guest 1"}"""));
        // Without a server there is no place to keep the id under, and the missing id must not
        // lead to a second login.
        LocalGameState.CurrentGameServerInfo = null;
        Assert.Null(LogInAsGuest());
        Assert.Equal((1, null), (m_Server.Calls.Count, Authenticator.GetCurrentServerIdentityId()));

        LocalGameState.CurrentGameServerInfo = Server("s1", $$"""{"proxy": "{{m_Server.Address}}"}""");
        int others = 0;
        // Whenever this game logs in, yet another one is quicker.
        void BeQuicker(NetworkRequest call) =>
            new PreferenceFile(DataFolder.File("preferences.json")).SetIfFirst(PrefsHelper.GetIdentityIdKey("s1"), $"other {++others}");
        // Runs at each request, but SetIfFirst writes only while nothing is there, so "other 1"
        // stays. The reply says guest 1 both times; the first mismatch causes a second login, the
        // next one is accepted. With the call from above that makes three calls and two by the
        // others.
        RequestsManager.OnAsked += BeQuicker;
        // The event is static, so the listener has to go even when the assertion fails.
        try { Assert.Null(LogInAsGuest()); }
        finally { RequestsManager.OnAsked -= BeQuicker; }
        Assert.Equal((2, 3), (others, m_Server.Calls.Count));
    }

    [Fact]
    public void Half_an_answer_is_no_login()
    {
        m_Server.Answers("/auth/guest", (200, """{"token": "t1"}"""));
        // The reply has a token but no id. It is refused as a whole, so the token isn't kept
        // either.
        Assert.Equal(GameErrorCode.REQUEST_RESPONSE_EXCEPTION, ((GameError)LogInAsGuest()!).m_GameCode);
        Assert.False(RequestsManager.Instance.HasToken());
        Assert.Null(Authenticator.GetCurrentServerIdentityId());
    }

    [Fact]
    public void Within_an_hour_nobody_has_to_sign_in_twice()
    {
        Platform google = new("google identity");
        Login.Platforms.Register(AuthMode.Google, google);
        // The reply brings a key that stands in for the platform's identity at the next login; the
        // second call sends it instead of asking again.
        m_Server.Answers("/auth/googl", (200, """{"token": "t", "id": "i", "monkeyBusiness": "again"}"""));
        Assert.Null(LogInWith(AuthMode.Google));
        Assert.Null(LogInWith(AuthMode.Google));
        Assert.Equal(("google identity", null), ((string?)Sent(0)["identity"], Sent(0)["monkeyBusiness"]));
        Assert.Equal((null, "again"), (Sent(1)["identity"], (string?)Sent(1)["monkeyBusiness"]));

        // Just over an hour later the key is no longer used, so three logins have asked the
        // platform twice.
        Clock.Advance(TimeSpan.FromHours(1.1));
        Assert.Null(LogInWith(AuthMode.Google));
        Assert.Equal(2, google.Asked);
    }

    [Fact]
    public void A_second_question_answers_the_first_one()
    {
        Platform slow = new("identity") { AnswersAtOnce = false };
        Login.Platforms.Register(AuthMode.Apple, slow);
        List<string> answers = [];
        Login.Platforms.GetIdentityObject(AuthMode.Apple, identity => answers.Add($"first {identity?.Value}"));
        // Taken out here because the second question overwrites Waiting.
        Action<PlatformIdentity?> late = slow.Waiting!;
        Login.Platforms.GetIdentityObject(AuthMode.Apple, identity => answers.Add($"second {identity?.Value}"));
        // The second question has already ended the first one with null, hence "first " with
        // nothing after it. This late answer must neither call it again nor pass for the answer to
        // the second.
        late(new PlatformIdentity("late"));
        slow.Waiting!(new PlatformIdentity("identity"));
        Assert.Equal(["first ", "second identity"], answers);
        // No source is registered for Facebook, so the login ends with an error instead of
        // waiting.
        Assert.Equal(GameErrorCode.AUTH_PROVIDER_LOGIN_ERROR, ((GameError)LogInWith(AuthMode.Facebook)!).m_GameCode);
    }

    [Fact]
    public void The_central_server_knows_where_an_account_lives()
    {
        Login.Platforms.Register(AuthMode.Google, new Platform("google identity"));
        m_Server.Answers("/central/whereAmI", (200, """{"lastLoginServerName": "s2", "uniteKey": "key"}"""));
        string? found = null;
        Login.WhereAmI(AuthMode.Google, server => found = server, null);
        Assert.True(FrameLoop.RunUntil(() => found is not null, TimeSpan.FromSeconds(10)));
        Assert.Equal(("s2", """{"googlIdentityFromWeb":"google identity"}"""), (found, m_Server.Calls.Single().Body));
        Assert.Equal("key", LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.unite_key));

        // A server that the player has chosen needs no question, and hears of the player after the login.
        Login.TargetServerId = "s3";
        // The answer comes during the call, without any frames. As found still held "s2", seeing
        // "s3" proves that it was set anew.
        Login.WhereAmI(AuthMode.Google, server => found = server, null);
        Assert.Equal("s3", found);
        m_Server.Answers("/auth/guest", (200, """{"token": "t", "id": "i"}"""));
        m_Server.Answers("/central/imHere", (200, """{"uniteKey": "new key"}"""));
        Assert.Null(LogInAsGuest());
        // The message to the central server follows the login, so the wait goes on until the queue
        // is empty.
        Assert.True(FrameLoop.RunUntil(() => !RequestsManager.Instance.HasAnyOrderedRequests(), TimeSpan.FromSeconds(10)));
        // It names s1, the server of the login, and not the chosen s3, and carries the key saved
        // by the earlier question. The new key then replaces it, and the choice is forgotten.
        Assert.Equal("""{"theTargetServerName":"s1","uniteKey":"key"}""", m_Server.CallsOf("/central/imHere").Single().Body);
        Assert.Equal("new key", LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.unite_key));
        Assert.Null(Login.TargetServerId);
    }
}
