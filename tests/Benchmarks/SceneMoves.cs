using System.Diagnostics;
using System.Globalization;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>What the player waits for between two scenes, through the transition.</summary>
static class SceneMoves
{
    const int Times = 7;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(30);

    public static readonly Measurement ToCastle = new("from scene to scene: castle, until it can be seen whole", "0.5 s", () =>
    {
        FrameLoop.Reset();
        Layouts.Register(typeof(BaseDialog).Assembly);
        using OffscreenHost host = new();
        SamplePlayer.Enter();
        TransitionScene.Register();
        CastleScene.Register();
        List<double> seconds = [];
        for (int i = 0; i <= Times; i++)
        {
            long start = Stopwatch.GetTimestamp();
            SceneLoader.Open(SceneNames.Castle);
            FrameLoop.RunUntil(static () => Scenes.ActiveName == SceneNames.SceneLoader, s_Patience);
            FrameLoop.RunUntil(static () => Scenes.ActiveName == SceneNames.Castle && SceneObjects.Find<Curtain>() is null, s_Patience);
            if (i > 0) seconds.Add(Stopwatch.GetElapsedTime(start).TotalSeconds);
        }
        FrameLoop.Reset();
        seconds.Sort();
        return string.Create(CultureInfo.InvariantCulture, $"{seconds[Times / 2]:0.00} s");
    });
}
