using System.Diagnostics;
using System.Globalization;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>What the player waits for between two scenes, through the transition.</summary>
static class SceneMoves
{
    const int Times = 7;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(30);

    /// <summary>As long as somebody looks at what was won; the castle is painted meanwhile.</summary>
    static readonly TimeSpan s_Result = TimeSpan.FromSeconds(2);

    public static readonly Measurement ToCastle = new("to the castle: after a battle, from elsewhere", "0.5 s", () =>
    {
        Layouts.Register(typeof(BaseDialog).Assembly);
        using OffscreenHost host = new();
        ScriptedLine.Use();
        SamplePlayer.Enter();
        // With a guild, each way begins with a question about its bosses.
        PlayerProfile.Instance.ClearGuild();
        TransitionScene.Register();
        CastleScene.Register();
        Move();
        (double afterBattle, double fromElsewhere) =
            (Median(static () => { CastleScene.PaintAhead(); FrameLoop.RunUntil(static () => false, s_Result); }), Median(static () => { }));
        return string.Create(CultureInfo.InvariantCulture, $"{afterBattle:0.00} s, {fromElsewhere:0.00} s");
    });

    static double Median(Action before)
    {
        List<double> seconds = [];
        for (int i = 0; i < Times; i++)
        {
            before();
            seconds.Add(Move());
        }
        seconds.Sort();
        return seconds[Times / 2];
    }

    static double Move()
    {
        long start = Stopwatch.GetTimestamp();
        SceneLoader.Open(SceneNames.Castle);
        bool isThere = FrameLoop.RunUntil(static () => Scenes.ActiveName == SceneNames.SceneLoader, s_Patience)
            && FrameLoop.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle && SceneObjects.Find<Curtain>() is null, s_Patience);
        if (!isThere) throw new TimeoutException("The castle does not open");
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
