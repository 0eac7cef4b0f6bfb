/*
 * Drives the request queue, crash reports, downloads and text lookups against a FakeServer that
 * plays back scripted answers per path. A test scripts the answers, sends calls through Act or
 * RequestsManager, and lets Until tick frames while the HTTP traffic runs; then it compares what
 * the server received with what the callbacks left in m_Heard and m_Errors. In a script, status 0
 * breaks the connection, -1 leaves the call without an answer, and the last answer serves further
 * calls too. Manager, settings and events are static, so constructor and Dispose have to set up
 * and undo them around each test.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Client.Tests;

public class RequestsTests : TestGame
{
    readonly FakeServer m_Server = new();
    readonly List<Error> m_Errors = [];
    readonly List<string> m_Heard = [];

    sealed class Account : IPlayerAccount
    {
        public bool IsInited => true;
        public string? ProfileId => "profile-1";
        public string? PlayerId => "1234";
    }

    /// <summary>
    /// Settings go back to their defaults because some tests change them for the whole process. The
    /// token contains a space, which shows whether queries escape it, and the word "secret", which
    /// the tests on reports search for.
    /// </summary>
    public RequestsTests()
    {
        RequestsGlobalSettings.ResetToDefault();
        GameConfig.Instance = GameConfig.Instance with { m_DefaultApiPath = m_Server.Address };
        RequestsManager.OnErrorOccured += m_Errors.Add;
        RequestsManager.Player = new Account();
        Requests.Token = "secret token";
    }

    /// <summary>
    /// The event is static and would keep this instance alive and listening during later tests if
    /// the handler stayed on it.
    /// </summary>
    public override void Dispose()
    {
        RequestsManager.OnErrorOccured -= m_Errors.Add;
        RequestsManager.Player = null;
        m_Server.Dispose();
        base.Dispose();
    }

    static RequestsManager Requests => RequestsManager.Instance;

    /// <summary>Frames pass fifty times as fast as the clock.</summary>
    static async Task Until(Func<bool> condition, double frame = 0.05)
    {
        // The delay gives the HTTP traffic real time, about a millisecond per frame of 50 game
        // milliseconds. After 10,000 frames the wait gives up, so a condition that never holds
        // fails the test instead of hanging it. A frame of 0 keeps game time still.
        for (int i = 0; i < 10_000 && !condition(); i++)
        {
            FrameLoop.Tick(frame);
            await Task.Delay(1);
        }
        Assert.True(condition(), "It never came to that");
    }

    /// <summary>
    /// Queues a signed action. A successful reply leaves its name and "n" in m_Heard, as in "A 1",
    /// so order and matching of replies can be read there. A handler that returns true has dealt
    /// with the error; false or no handler passes it on to m_Errors.
    /// </summary>
    NetworkRequest Act(string name, NetworkRequest.ErrorHandler? handler = null)
    {
        string body = $$"""{"meta":{"token":"{{Requests.Token}}"},"type":"{{name}}"}""";
        NetworkRequest call = ServerAPI.Action(body, reply => m_Heard.Add($"{name} {reply["n"]}"), handler);
        Requests.SendInOrder(call);
        return call;
    }

    [Fact]
    public async Task Actions_go_out_one_by_one_numbered_and_signed()
    {
        m_Server.Answers("/action", (200, """{"n":1}"""), (200, """{"n":2}"""), (200, """{"n":3}"""));
        Act("A");
        Act("B");
        Act("C");
        await Until(() => m_Heard.Count == 3);
        Assert.Equal(["A 1", "B 2", "C 3"], m_Heard);

        FakeServer.Call[] calls = m_Server.CallsOf("/action");
        Assert.Equal(["0", "1", "2"], calls.Select(call => call.Seq));
        // The signature covers token, number, body and the word "client", joined without
        // separators. For the second call the text therefore begins with "secret token1".
        byte[] signed = System.Text.Encoding.UTF8.GetBytes($"secret token1{calls[1].Body}client");
        Assert.Equal(Convert.ToHexString(System.Security.Cryptography.HMACSHA256.HashData("key"u8, signed)), calls[1].Hmac);
        Assert.False(Requests.HasAnyOrderedRequests());
    }

    /// <summary>
    /// Reports wait until Identify names the server and player. Three equal errors make one report
    /// and the kept crash makes another, hence two.
    /// </summary>
    [Fact]
    public async Task A_failure_that_nobody_is_shown_reaches_the_server_once_and_so_does_what_ended_the_program()
    {
        m_Server.Answers("/error", (200, "{}"));
        CrashReporter.Begin();
        try
        {
            CrashReporter.Keep(this, new UnhandledExceptionEventArgs(new InvalidDataException("the end"), isTerminating: true));
            // The token sits inside the message itself, so redaction must also reach free text
            // within a report.
            for (int i = 0; i < 3; i++) Log.Error("The soup", new InvalidOperationException($"is cold, says \"token\":\"{Requests.Token}\""));
            FrameLoop.Tick(0.1);
            Assert.Empty(m_Server.Calls);

            CrashReporter.Identify("local", "1234");
            await Until(() => m_Server.CallsOf("/error").Length == 2);
            // Identifying once more, and five further frames, must not send the same reports
            // again.
            CrashReporter.Identify("local", "1234");
            for (int i = 0; i < 5; i++) FrameLoop.Tick(0.1);
        }
        finally { CrashReporter.End(); }

        string[] reports = [.. m_Server.CallsOf("/error").Select(static call => call.Body)];
        Assert.Equal(2, reports.Length);
        Assert.Contains(reports, static report => report.Contains("the end") && report.Contains("profile-1"));
        Assert.Contains(reports,
            static report => report.Contains("is cold") && report.Contains("\"support_id\":\"1234\"") && report.Contains("\"server\":\"local\""));
        Assert.DoesNotContain(reports, static report => report.Contains("secret token"));
    }

    /// <summary>
    /// A crash belongs to the server it happened on, while an error logged between Leave and
    /// Identify belongs to the one being entered. The first Identify for "a friend's" therefore
    /// sends only the wheel, and the crash waits until "own" is identified again.
    /// </summary>
    [Fact]
    public async Task What_fails_on_the_way_to_another_server_is_told_there_and_what_ended_the_game_before_is_not()
    {
        m_Server.Answers("/error", (200, "{}"));
        CrashReporter.Begin();
        try
        {
            CrashReporter.Identify("own", "1234");
            CrashReporter.Keep(this, new UnhandledExceptionEventArgs(new InvalidDataException("the end at home"), isTerminating: true));
            CrashReporter.Leave();
            Log.Error("The coach", new InvalidOperationException("has lost a wheel"));
            FrameLoop.Tick(0.1);
            CrashReporter.Identify("a friend's", "7");
            await Until(() => m_Server.CallsOf("/error").Length == 1);
            string report = m_Server.CallsOf("/error")[0].Body;
            Assert.Contains("a wheel", report);
            Assert.Equal(("a friend's", "7"), ((string?)Helper.ParseJson(report)["server"], (string?)Helper.ParseJson(report)["support_id"]));

            CrashReporter.Leave();
            CrashReporter.Identify("own", "1234");
            await Until(() => m_Server.CallsOf("/error").Length == 2);
            Assert.Contains("the end at home", m_Server.CallsOf("/error")[1].Body);
        }
        finally { CrashReporter.End(); }
    }

    /// <summary>
    /// An answer counts as arrived only if it can be read. Gateway errors, broken connections, web
    /// pages and JSON with a lone surrogate are all repeated, even with status 200 or 400; so is a
    /// 500 with a readable code. A 400 with a readable code is a refusal instead, as the test on
    /// refusals shows.
    /// </summary>
    [Theory]
    [InlineData(502, "")]
    [InlineData(522, "{}")]
    [InlineData(500, """{"code":10115}""")]
    [InlineData(403, "no json")]
    [InlineData(400, """{"code":77,"\ud800":1}""")]
    [InlineData(200, """{"name":"\ud800"}""")]
    [InlineData(200, "<html>Please log in to this network</html>")]
    [InlineData(0, "")]
    public async Task A_stumbling_server_is_asked_again_with_the_same_number(int status, string text)
    {
        m_Server.Answers("/action", (status, text), (status, text), (200, """{"n":1}"""));
        Act("A");
        await Until(() => m_Heard.Count == 1);
        FakeServer.Call[] calls = m_Server.CallsOf("/action");
        Assert.Equal(3, calls.Length);
        // The calls are compared as a whole, so a repeat must carry the same number, signature and
        // body. A new number would make the server see a second action.
        Assert.Single(calls.Distinct());
        Assert.Empty(m_Errors);
    }

    /// <summary>
    /// The server has already carried out the action when the callback throws. Sending it again
    /// would do it twice, so the error carries no FailedRequest and the call cannot be resumed.
    /// </summary>
    [Fact]
    public async Task A_reply_is_taken_once_even_when_the_client_stumbles_over_it()
    {
        m_Server.Answers("/action", (200, "{}"));
        int taken = 0;
        NetworkRequest call = ServerAPI.Action("{}", _ => { taken++; throw new InvalidOperationException("on purpose"); }, null);
        Requests.SendInOrder(call);
        await Until(() => m_Errors.Count == 1);
        Assert.Equal(GameErrorCode.REQUEST_RESPONSE_EXCEPTION, ((GameError)m_Errors[0]).m_GameCode);
        Assert.Null(m_Errors[0].FailedRequest);
        Assert.False(Requests.TryResumeWithRequest(call));
        Assert.Equal((1, 1), (taken, m_Server.CallsOf("/action").Length));
    }

    /// <summary>
    /// A handled refusal lets the line go on, and its number is used up. An unhandled one pauses
    /// the line with its number kept: "refused" leaves as 1, leaves as 1 again after resuming, and
    /// only then "waiting" goes out as 2.
    /// </summary>
    [Fact]
    public async Task A_refusal_that_nobody_handles_stops_the_line_until_the_player_reconnects()
    {
        m_Server.Answers("/action", (400, """{"code":77}"""), (400, """{"code":78}"""), (200, """{"n":1}"""), (200, """{"n":2}"""));
        Act("handled", error => error.m_ServerErrorCode == 77);
        NetworkRequest refused = Act("refused", _ => false);
        Act("waiting");
        await Until(() => m_Errors.Count == 1);
        // Gives "waiting" twenty frames in which it could wrongly slip past the paused call.
        for (int i = 0; i < 20; i++) FrameLoop.Tick(0.05);
        Assert.Equal(2, m_Server.CallsOf("/action").Length);
        Assert.Same(m_Errors[0], Requests.GetPausedRequestError());

        Assert.True(Requests.TryResumeWithRequest(m_Errors[0].FailedRequest));
        await Until(() => m_Heard.Count == 2);
        FakeServer.Call[] calls = m_Server.CallsOf("/action");
        Assert.Equal(["0", "1", "1", "2"], calls.Select(call => call.Seq));
        Assert.Equal(calls[1].Hmac, calls[2].Hmac);
        Assert.Same(refused, m_Errors[0].FailedRequest);
    }

    /// <summary>
    /// One repeat allowed means two calls in all before the handler hears REQUEST_ERROR. With none
    /// allowed and a server that stays silent, the same request object ends in REQUEST_TIMED_OUT
    /// after its own timeout.
    /// </summary>
    [Fact]
    public async Task The_budget_of_repeats_ends_in_an_error()
    {
        m_Server.Answers("/status/time", (0, ""));
        Error? failure = null;
        NetworkRequest call = ServerAPI.Ping(null, (_, _) => { }, error => { failure = error; return true; });
        call.MaxCallbackRepeats = 1;
        Requests.SendWithoutOrder(call);
        await Until(() => failure is not null);
        Assert.Equal((GameErrorCode.REQUEST_ERROR, 2), (((GameError)failure!).m_GameCode, m_Server.Calls.Count));

        m_Server.Answers("/status/time", (-1, ""));
        failure = null;
        call.MaxCallbackRepeats = 0;
        call.Timeout = TimeSpan.FromMilliseconds(50);
        Requests.SendWithoutOrder(call);
        await Until(() => failure is not null);
        Assert.Equal(GameErrorCode.REQUEST_TIMED_OUT, ((GameError)failure!).m_GameCode);
    }

    [Fact]
    public async Task An_expired_session_is_woken_before_the_next_action_leaves()
    {
        m_Server.Answers("/action", (200, """{"n":1}"""));
        Act("before");
        await Until(() => m_Heard.Count == 1);

        // The check reports the expired session, and the profile call that wakes it fails once
        // before it succeeds. Both actions are queued meanwhile and have to wait for it.
        m_Server.Answers("/status/time", (403, """{"code":10125}"""), (200, """{"time":"2026-05-01T12:00:00Z"}"""));
        m_Server.Answers("/profile", (0, ""), (200, "{}"));
        Requests.CheckSessionIsActive();
        Act("after");
        Act("later");
        await Until(() => m_Heard.Count == 3);
        Assert.Equal(["/action", "/status/time", "/profile", "/profile", "/action", "/action"], m_Server.Calls.Select(call => call.Path));
        // Waking the session starts the count anew, so "after" carries 0 again and "later" 1.
        Assert.Equal(["0", "0", "1"], m_Server.CallsOf("/action").Select(call => call.Seq));
        Assert.Equal("?token=secret%20token&lite=1", m_Server.CallsOf("/profile")[0].Query);
    }

    /// <summary>
    /// Waking restarts the numbers, so it must not overtake an action already sent with an old one.
    /// The profile call goes out after that action's answer, and the next action begins at 0.
    /// </summary>
    [Fact]
    public async Task A_session_is_woken_after_the_action_that_is_under_way()
    {
        m_Server.Answers("/action", (200, """{"n":1}"""));
        m_Server.Answers("/profile", (200, "{}"));
        Act("under way");
        // One frame lets the action leave before the session is to be restored; otherwise it would
        // still be waiting in the line.
        FrameLoop.Tick(0.05);
        Requests.TryRestoreSession();
        Act("after");
        await Until(() => m_Heard.Count == 2);
        Assert.Equal(["/action", "/profile", "/action"], m_Server.Calls.Select(call => call.Path));
        Assert.Equal(["0", "0"], m_Server.CallsOf("/action").Select(call => call.Seq));
    }

    /// <summary>The server may have begun to count anew although its answer got lost.</summary>
    [Fact]
    public async Task No_action_leaves_before_the_session_is_surely_awake()
    {
        // Without repeats a single lost answer already ends a call, which brings the failure to
        // light at once.
        RequestsGlobalSettings.Update(new() { ["max_repeats"] = 0 });
        m_Server.Answers("/action", (200, """{"n":1}"""));
        m_Server.Answers("/profile", (0, ""), (0, ""), (200, "{}"));
        Act("before");
        await Until(() => m_Heard.Count == 1);

        Requests.TryRestoreSession();
        // With no action waiting, the failed waking is dropped without an error. The need for it
        // is remembered: the next action first brings a new profile call, and only that one's
        // failure is reported.
        await Until(() => m_Server.CallsOf("/profile").Length == 1 && !Requests.HasAnyOrderedRequests());
        Assert.Empty(m_Errors);
        Act("after");
        await Until(() => m_Errors.Count == 1);
        // Resuming repeats the profile call, not the action. "after" leaves only when the third
        // profile call has succeeded, with number 0.
        Assert.True(Requests.TryResumeWithRequest(m_Errors[0].FailedRequest));
        await Until(() => m_Heard.Count == 2);
        Assert.Equal(["/action", "/profile", "/profile", "/profile", "/action"], m_Server.Calls.Select(call => call.Path));
        Assert.Equal(["0", "0"], m_Server.CallsOf("/action").Select(call => call.Seq));
    }

    /// <summary>A dialog tells of the failure and goes on; the line may not, or the next number would be one too high.</summary>
    [Theory, InlineData(0, ""), InlineData(200, "<html>Log in to this network</html>")]
    public async Task A_signed_call_that_never_arrived_is_sent_again_even_if_somebody_has_dealt_with_its_failure(int status, string text)
    {
        RequestsGlobalSettings.Update(new() { ["max_repeats"] = 0 });
        m_Server.Answers("/action", (status, text), (200, """{"n":1}"""), (400, """{"code":11403}"""), (200, """{"n":2}"""));
        int dealtWith = 0;
        // Returns true and counts how often it was asked. For "lost" this does not release the
        // line: the error still reaches m_Errors and the call can be resumed. For "refused", which
        // the server did answer, it is enough.
        Act("lost", _ => ++dealtWith > 0);
        Act("refused", _ => ++dealtWith > 0);
        Act("next");
        await Until(() => m_Errors.Count == 1);
        Assert.True(Requests.TryResumeWithRequest(m_Errors[0].FailedRequest));
        await Until(() => m_Heard.Count == 2);
        Assert.Equal(["lost 1", "next 2"], m_Heard);
        Assert.Equal((2, 1), (dealtWith, m_Errors.Count));
        // "lost" goes out twice as 0, the handled refusal uses up 1, and "next" gets 2.
        Assert.Equal(["0", "0", "1", "2"], m_Server.CallsOf("/action").Select(call => call.Seq));
    }

    /// <summary>
    /// Frames of length 0 keep game time still while waiting, so a resend cannot come from a timer.
    /// Asked for right after the call has left, TryAtOnce leads to no second call within four
    /// seconds of frames; asked for after them, it sends the call again under its old number.
    /// </summary>
    [Fact]
    public async Task Who_does_not_want_to_wait_has_a_call_sent_again_at_once_with_its_number()
    {
        m_Server.Answers("/action", (-1, ""), (200, """{"n":1}"""));
        Act("A");
        await Until(() => m_Server.CallsOf("/action").Length == 1, frame: 0);
        Requests.TryAtOnce();
        for (int i = 0; i < 40; i++) FrameLoop.Tick(0.1);
        Assert.Single(m_Server.CallsOf("/action"));
        Requests.TryAtOnce();
        await Until(() => m_Heard.Count == 1, frame: 0);
        Assert.Equal(["0", "0"], m_Server.CallsOf("/action").Select(call => call.Seq));
    }

    /// <summary>
    /// A bare text field that stores what the view writes, so the test can read it without any
    /// layout.
    /// </summary>
    sealed class Field : ITextField
    {
        public string Text { get; set; } = "";
        public bool IsCut => false;
        public int FittingCharacters => 0;
    }

    /// <summary>A server may allow one connection, and the chat waits there for half a minute.</summary>
    [Fact]
    public async Task Who_listens_takes_no_connection_from_those_who_act()
    {
        m_Server.Answers("/chat", (-1, ""));
        m_Server.Answers("/act", (200, "{}"));
        // With a single connection allowed, the open chat call would block the other one if
        // listening calls were counted.
        RequestsGlobalSettings.Update(new() { ["max_connections"] = 1 });
        Requests.SendWithoutOrder(new($"{m_Server.Address}/chat", HttpMethod.Get) { IsListening = true });
        await Until(() => m_Server.CallsOf("/chat").Length > 0);
        bool isAnswered = false;
        Requests.SendWithoutOrder(NetworkRequest.Get($"{m_Server.Address}/act", _ => isAnswered = true));
        // Frames of a millisecond limit the wait to ten seconds of game time, short of the chat's
        // half minute. The answer therefore cannot be due to the chat call having ended.
        await Until(() => isAnswered, 0.001);
        Assert.True(isAnswered);
    }

    /// <summary>
    /// The overlay stays hidden at 9 and appears at 11. Once the value is back to 0 it remains
    /// through two more seconds and is gone after five, so a short hitch does not make it flash.
    /// </summary>
    [Fact]
    public void A_slow_line_is_told_long_enough_to_be_read()
    {
        SceneObject overlay = new("overlay");
        overlay.SetActive(false);
        ReconnectViewController view = overlay.Add<ReconnectViewController>();
        Field text = new();
        view.m_Text = text;

        view.UpdateView(9);
        Assert.False(overlay.ActiveSelf);
        view.UpdateView(11);
        FrameLoop.Tick(0.05);
        Assert.Equal((true, "error_connection"), (overlay.ActiveSelf, text.Text));
        view.UpdateView(0);
        for (int i = 0; i < 2; i++) FrameLoop.Tick(1);
        Assert.True(overlay.ActiveSelf);
        for (int i = 0; i < 3; i++) FrameLoop.Tick(1);
        Assert.False(overlay.ActiveSelf);
    }

    /// <summary>
    /// Here waking the session fails as well, with an answer that is final. The error stays
    /// available through GetPausedRequestError, for a scene that loads later, but refuses to be
    /// resumed; only StopAndReset clears it.
    /// </summary>
    [Fact]
    public async Task A_session_that_is_gone_is_told_to_every_scene_until_the_game_starts_anew()
    {
        m_Server.Answers("/status/time", (401, """{"code":10125}"""));
        m_Server.Answers("/profile", (401, """{"code":10349}"""));
        Requests.CheckSessionIsActive();
        await Until(() => m_Errors.Count == 1);
        Assert.Same(m_Errors[0], Requests.GetPausedRequestError());
        Assert.False(Requests.TryResumeWithRequest(m_Errors[0].FailedRequest));
        Requests.StopAndReset();
        Assert.Null(Requests.GetPausedRequestError());
    }

    /// <summary>
    /// The default proxy is set for the whole process, to a port where no proxy is expected to
    /// answer, and restored in finally. The action can arrive only if the local server is reached
    /// directly.
    /// </summary>
    [Fact]
    public async Task The_systems_proxy_does_not_stand_before_the_server_on_this_machine()
    {
        System.Net.IWebProxy system = System.Net.Http.HttpClient.DefaultProxy;
        System.Net.Http.HttpClient.DefaultProxy = new System.Net.WebProxy("http://127.0.0.1:1");
        try
        {
            m_Server.Answers("/action", (200, """{"n":1}"""));
            Act("A");
            await Until(() => m_Heard.Count == 1);
        }
        finally { System.Net.Http.HttpClient.DefaultProxy = system; }
    }

    /// <summary>
    /// A reply with status 200 but no time leaves the clock unset, so the loop asks a second time.
    /// </summary>
    [Fact]
    public async Task The_clock_is_asked_until_it_answers_with_a_time()
    {
        m_Server.Answers("/status/time", (200, "{}"), (200, """{"time":"2026-05-01T13:00:00Z"}"""));
        Requests.StartPingLoop();
        await Until(() => ServerTime.IsUpdated);
        Assert.Equal(13, ServerTime.UtcNow.Hour);
        Assert.Equal(2, m_Server.Calls.Count);
    }

    [Fact]
    public async Task An_aborted_call_is_heard_of_no_more()
    {
        m_Server.Answers("/action", (-1, ""), (200, """{"n":2}"""));
        List<NetworkRequest> ended = [];
        RequestsManager.OnRequestDone += ended.Add;
        NetworkRequest underWay = Act("under way"), waiting = Act("waiting"), last = Act("last");
        await Until(() => m_Server.Calls.Count == 1);
        // The waiting call goes first: were the one under way aborted before it, "waiting" would
        // be next in line. Neither reaches its callback or OnRequestDone, and only "last" follows
        // as the second call.
        Requests.AbortRequest(waiting);
        Requests.AbortRequest(underWay);
        await Until(() => m_Heard.Count == 1);
        RequestsManager.OnRequestDone -= ended.Add;
        Assert.Equal(["last 2"], m_Heard);
        Assert.Equal([last], ended);
        Assert.Equal(2, m_Server.Calls.Count);
    }

    /// <summary>
    /// Unlike other 5xx answers, a 503 with this code is not repeated. It drops the token and the
    /// queued actions, even one under way, and ends the ping loop: 100 further seconds bring no
    /// second ping.
    /// </summary>
    [Fact]
    public async Task Maintenance_stops_all_traffic()
    {
        m_Server.Answers("/status/time", (503, """{"code":20023}"""));
        m_Server.Answers("/action", (-1, ""));
        Act("under way");
        Requests.StartPingLoop();
        await Until(() => m_Errors.Count == 1);
        Assert.False(Requests.HasToken() || Requests.HasAnyOrderedRequests());
        for (int i = 0; i < 100; i++) FrameLoop.Tick(1);
        Assert.Single(m_Server.CallsOf("/status/time"));
    }

    /// <summary>
    /// Secrets stand in the token, the login body and the server's refusal, all marked by the word
    /// "secret". Neither the report nor the debug dump may contain it, while harmless fields such
    /// as "locale" have to survive for whoever reads the report.
    /// </summary>
    [Fact]
    public async Task A_report_tells_what_happened_and_no_secret()
    {
        RequestsGlobalSettings.Update(new JsonObject { ["log_size"] = 2 });
        m_Server.Answers("/action", (200, "{}"));
        m_Server.Answers("/auth/guest", (400, """{"code":55,"token":"new secret","identity":{"provider":"guest","id":"secret id"}}"""));
        m_Server.Answers("/error", (200, "{}"));
        foreach (string name in (string[])["first", "second", "third"]) Act(name);
        Requests.SendInOrder(ServerAPI.Auth(AuthMode.Guest, """{"id":"secret id","monkeyBusiness":"secret key","locale":"en"}""", _ => { }, null));
        await Until(() => m_Errors.Count == 1);
        Requests.LogError(m_Errors[0]);
        await Until(() => m_Server.CallsOf("/error").Length == 1);

        string report = m_Server.CallsOf("/error")[0].Body;
        Assert.DoesNotContain("secret", report + m_Errors[0].DumpDebugInfo(false));
        JsonObject json = Helper.ParseJson(report);
        Assert.Equal("55", (string?)json["error"]!["info"]!["code"]);
        Assert.Equal("1234", (string?)json["support_id"]);
        // The log holds two entries, so of the actions numbered 0, 1 and 2 the oldest has dropped
        // out. The failed login is described under "error" instead.
        Assert.Equal([1, 2], json.Get<JsonArray>("log")!.Select(entry => (int)entry!["seq"]!));
        Assert.Contains("locale", (string?)json["error"]!["network_request"]!["body"]);
    }

    /// <summary>
    /// Secrets have to go from JSON that is cut off or unreadable, from JSON escaped inside
    /// strings, even twice over, and from a query. In login texts "id" is secret as well, also as a
    /// bare number, hence the search for 7.
    /// </summary>
    [Theory]
    [InlineData("""{"token": "secret"}""", false)]
    [InlineData("""{"token": "secret", "cut""", false)]
    [InlineData("""{"token": "secret", "name": "\ud800"}""", false)]
    [InlineData("""{"token": "secret", "\ud800": 1}""", false)]
    [InlineData("""The text {\"identity\":{\"sign\":\"secret\"}} came""", false)]
    [InlineData("""{"body": "{\"uniteKey\": \"secret\"}"}""", false)]
    [InlineData("""{"body": "{\"old_identities\": \"{\\\"world\\\": \\\"secret\\\"}\"}"}""", false)]
    [InlineData("GET http://server/profile?token=secret&lite=1 failed", false)]
    [InlineData("""{"id": "secret", "facebookEmail": "secret@secret""", true)]
    [InlineData("""{"id": 7""", true)]
    public void Secrets_are_found_in_whole_and_broken_texts(string text, bool isLogin)
    {
        string clean = Redaction.Text(text, isLogin);
        Assert.Contains(Redaction.Mark, clean);
        Assert.DoesNotContain("secret", clean);
        Assert.DoesNotContain('7', clean);
    }

    /// <summary>
    /// Without a server address the URL is invalid and the call throws while it is being built. The
    /// message could quote that URL, token included, so it is checked as well.
    /// </summary>
    [Fact]
    public void A_call_without_a_server_fails_and_tells_no_token()
    {
        GameConfig.Instance = GameConfig.Instance with { m_DefaultApiPath = "" };
        Assert.DoesNotContain("secret", Assert.Throws<UriFormatException>(() => ServerAPI.ProfileLite("secret", _ => { }, null)).Message);
    }

    /// <summary>
    /// Three lookups in one frame make one request, in which "a b" appears once. The failed fetch
    /// is repeated rather than taken as an answer, which makes two calls.
    /// </summary>
    [Fact]
    public async Task Missing_texts_of_one_frame_are_fetched_together_and_again_after_a_failure()
    {
        m_Server.Answers("/utils/opTranslations", (400, """{"code":1}"""), (200, """{"a b":{"en":"found"},"c":{"de":"gefunden"}}"""));
        foreach (string term in (string[])["a b", "c", "a b"]) Assert.False(Localization.TryGet(term, out _));
        await Until(() => Localization.TryGet("c", out _), frame: 1);
        // The reply has "c" only in German while English was asked for. The term counts as found,
        // so it is not fetched forever, and its key serves as the text.
        Assert.Equal(("found", "c"), (Localization.Get("a b"), Localization.Get("c")));
        Assert.Equal(2, m_Server.Calls.Count);
        Assert.Equal("?keys=a%20b%2Cc&langs=en&token=secret%20token", m_Server.Calls.First().Query);
    }

    [Fact]
    public async Task A_download_goes_on_after_a_broken_connection()
    {
        m_Server.Answers("/file", (0, ""), (200, new string('x', 100_000)));
        FileDownloader downloader = new();
        byte[]? file = null;
        long received = 0;
        downloader.Download(m_Server.Address + "/file", (soFar, _) => received = soFar, (_, content) => file = content);
        // A download started while another is active is ignored, and its callback is never called;
        // here that would fail the test.
        downloader.Download(m_Server.Address + "/other", null, (_, _) => Assert.Fail("One download at a time"));
        await Until(() => !downloader.IsActive());
        // The text is plain ASCII, one byte per character, so length and last reported progress
        // are both 100,000.
        Assert.Equal((100_000, 100_000), (file!.Length, received));
    }

    /// <summary>
    /// The ping is unsigned, and its version 11 must not count against the local 10. The first
    /// action matches version and revision; the second brings revision 3 instead of 2, which is
    /// enough to mark the balance as changed.
    /// </summary>
    [Fact]
    public async Task A_balance_of_another_revision_is_noticed_in_signed_replies_only()
    {
        LocalGameState.m_BalanceVersion = "10";
        LocalGameState.m_BalanceRevision = 2;
        m_Server.Answers("/status/time", (200, """{"time":"2026-05-01T12:00:00Z","meta":{"version":"11"}}"""));
        m_Server.Answers("/action", (200, """{"meta":{"version":"10","revision":2}}"""), (200, """{"meta":{"version":"10","revision":3}}"""));
        Requests.StartPingLoop();
        Act("same");
        // Waits for the ping as well as the action, since the check below would prove nothing
        // before the foreign version has arrived.
        await Until(() => m_Heard.Count == 1 && ServerTime.IsUpdated);
        Assert.False(LocalGameState.m_BalanceVersionChanged);
        Act("other");
        await Until(() => m_Heard.Count == 2);
        Assert.True(LocalGameState.m_BalanceVersionChanged);
    }

    /// <summary>
    /// The letter opens as a mail link, so its text is unescaped before it is compared. Line breaks
    /// have to be real ones, because a mail program would show the markup of the game's own texts
    /// as it stands.
    /// </summary>
    [Fact]
    public void A_bug_report_is_a_letter_with_plain_lines()
    {
        Helper.SendBugReport(new ServerError(ServerErrorCode.ProfileBlocked));
        string letter = Uri.UnescapeDataString(Device.OpenedUrl!);
        Assert.StartsWith("mailto:help@example.org?subject=Tyrmoria - bug_report&body=\n", letter);
        Assert.Contains("Error code: PROFILE_BLOCKED\n", letter);
        Assert.DoesNotContain("<br>", letter);
    }
}
