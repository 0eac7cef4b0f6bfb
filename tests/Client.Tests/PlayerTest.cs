using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;
using Tyrmoria.Balance;
using Tyrmoria.Sources;

namespace Tyrmoria.Client.Tests;

/// <summary>The game's own balance, the invented player of the previews, and a clock that stands still on that player's evening.</summary>
public abstract class PlayerTest : IDisposable
{
    protected static PlayerProfile Player => PlayerProfile.Instance;

    protected FakeTimeProvider Clock { get; } = new(new DateTimeOffset(2026, 5, 14, 18, 20, 0, TimeSpan.Zero));
    protected List<string> Logged { get; } = [];
    protected ScriptedLine Line { get; }

    /// <param name="replies">to the actions that the test expects</param>
    protected PlayerTest(params ReadOnlySpan<(string Action, Func<JsonObject, JsonObject> Reply)> replies)
    {
        FrameLoop.Reset();
        ServerTime.Clock = Clock;
        ServerTime.Reset();
        if (UnitsDataStorage.Instance.Records.Count == 0) BalanceLoader.Load(BalanceSource.Expand());
        Line = ScriptedLine.Use([("HEROES.POWER.POST", static _ => []), .. replies]);
        Log.Written += Hear;
        Log.Least = LogLevel.Error + 1;
        Enter();
    }

    /// <summary>Reads the player anew.</summary>
    /// <param name="change">what the server tells differently</param>
    protected static void Enter(Action<JsonObject>? change = null)
    {
        JsonObject told = SourceFile.Parse("previews/profile.json");
        FixedIds.Apply(told);
        change?.Invoke(told);
        Player.Reset();
        Player.Init(told);
    }

    /// <summary>Until everything that was sent is answered.</summary>
    protected static void Answer()
    {
        for (int frame = 0; frame == 0 || RequestsManager.Instance.HasAnyOrderedRequests(); frame++)
        {
            Assert.True(frame < 1000, "An action has no answer");
            FrameLoop.Tick(0.05);
        }
    }

    void Hear(LogLevel level, string text) => Logged.Add(text);

    public virtual void Dispose()
    {
        Log.Written -= Hear;
        Log.Least = LogLevel.Info;
        ScriptedLine.End();
        RequestsManager.Player = null;
        FrameLoop.Reset();
        ServerTime.Clock = TimeProvider.System;
        GC.SuppressFinalize(this);
    }
}
