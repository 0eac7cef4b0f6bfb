using Tyrmoria.Client;

namespace Tyrmoria.Game.Tests;

public sealed class StageDriverTests
{
    sealed class Step(Action begin) : LoadingStage
    {
        protected override void OnStart() => begin();
        public void End() => Finish();
    }

    [Fact]
    public void Stages_wait_only_for_what_they_need_and_a_failure_stops_nobody_else()
    {
        List<string> begun = [], told = [];
        Dictionary<string, Step> steps = [];
        int tries = 0;
        Action? tryAgain = null;

        StageRow login = Row("login", static () => { }), balance = Row("balance", () => { if (tries++ == 0) throw new IOException("no room"); }),
            music = Row("music", static () => { }), news = Row("news", static () => { }, music), castle = Row("castle", static () => { }, login, balance, news);
        StageDriver driver = new([login, balance, music, news, castle], static row => row.Make(null!))
        {
            Failed = (error, again) => { told.Add(error.ErrorCodeToString()); tryAgain = again; },
            Finished = static _ => { },
        };

        driver.Advance();
        Assert.Equal(["login", "balance", "music"], begun);
        steps["music"].End();
        steps["login"].End();
        driver.Advance();
        Assert.Equal(["LOAD_ERROR_02"], told);

        tryAgain!();
        steps["balance"].End();
        driver.Advance();
        Assert.Equal(["login", "balance", "music", "news", "balance"], begun);
        steps["news"].End();
        driver.Advance();
        Assert.Equal(("castle", false), (begun[^1], driver.IsDone));
        steps["castle"].End();
        driver.Advance();
        Assert.True(driver.IsDone);

        StageRow Row(string name, Action begin, params StageRow[] after) => new(_ => steps[name] = new Step(() => { begun.Add(name); begin(); }), after);
    }

    /// <summary>The second panel would say that the server is silent when it is long back.</summary>
    [Fact]
    public void What_has_failed_together_is_tried_again_by_one_press()
    {
        bool isServerSilent = true;
        int told = 0;
        List<string> asked = [];
        Action? tryAgain = null;
        StageDriver driver = new([Ask("login"), Ask("time")], static row => row.Make(null!))
        {
            Failed = (_, again) => (told, tryAgain) = (told + 1, again), Finished = static _ => { }
        };
        driver.Advance();
        isServerSilent = false;
        tryAgain!();
        driver.Advance();
        Assert.Equal(["login", "time", "login", "time"], asked);
        Assert.Equal(1, told);

        StageRow Ask(string what) => new(_ => new Step(() =>
        {
            asked.Add(what);
            if (isServerSilent) throw new TimeoutException();
        }));
    }
}
