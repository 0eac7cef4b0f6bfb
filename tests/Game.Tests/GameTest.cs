using System.Numerics;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The game without a window: its time passes on demand, and what it complains about is kept.</summary>
public abstract class GameTest : IDisposable
{
    protected OffscreenHost Host { get; } = new();
    protected List<string> Complaints { get; } = [];

    protected GameTest()
    {
        FrameLoop.Reset();
        InputState.Reset();
        BattleControllerBehaviour.BattleToStart = null;
        Layouts.Register(typeof(BaseDialog).Assembly);
        ArtLibrary.Shared.DrawsAtOnce = true;
        Log.Written += Hear;
    }

    void Hear(LogLevel level, string text)
    {
        if (level > LogLevel.Info) Complaints.Add($"{level}: {text}");
    }

    /// <summary>Everything of this kind that is on the screen.</summary>
    protected static IEnumerable<T> Shown<T>(IEnumerable<SceneObject>? among = null) where T : SceneObject
    {
        foreach (SceneObject item in among ?? SceneObjects.Roots)
        {
            if (!item.ActiveSelf) continue;
            if (item is T found) yield return found;
            foreach (T below in Shown<T>(item.Children)) yield return below;
        }
    }

    /// <summary>Whoever is asked whether to spend crystals reads it, and does.</summary>
    protected void SpendCrystals()
    {
        Assert.True(UIManager.Instance!.IsDialogShown<SpendCrystalsDialog>(), "nobody asks before it is paid with crystals");
        Host.Run(1);
        Shown<Button>().Last(static button => button.GetInParents<SpendCrystalsDialog>() is not null).Click.Raise();
        Host.Run(0.5);
    }

    public virtual void Dispose()
    {
        Log.Written -= Hear;
        ScriptedLine.End();
        // The scripted server stands there, and what only some builds bring along.
        GameConfig.Instance = new GameConfig();
        // The player may have gone to a friend.
        Whereabouts.Stand(null);
        File.Delete(DataFolder.File("friends.json"));
        // An action without an answer would show its error in the next test.
        RequestsManager.Instance.StopAndReset();
        CriticalErrorPanel.LastActiveError = null;
        PvpManager.Instance.Reset();
        SiegeManager.Instance.Reset();
        DungeonsManager.Instance.Reset();
        EventsManager.Instance.Reset();
        CastleCanvas.SetActiveDialog(null);
        PromoOffersManager.Instance.Reset();
        FrameLoop.Reset();
        InputState.Reset();
        // A member's way to any scene begins with a question about the guild's bosses.
        PlayerProfile.Instance.ClearGuild();
        Host.Dispose();
        GC.SuppressFinalize(this);
    }
}

/// <summary>Real fights, with the shipped balance and nobody outside the battle.</summary>
public abstract class BattleTest : GameTest
{
    protected BattleTest()
    {
        BattleStart.LoadBalance();
        BattleControllerBehaviour.Host = new QuietBattleHost();
    }

    protected static Contexts Battle => UIManager.Instance!.BattleContexts!;
    protected static BattleState State => Battle.gameState.state.Value;

    protected void Reach(BattleState state) => Assert.True(Host.RunUntil(() => State == state), $"{state} was never reached, it is {State}");

    protected void PressTarget(string target)
    {
        Assert.True(Host.RunUntil(() => TutorialTargets.Find(target) is not null, 10), $"there is no {target}");
        SKRect area = TutorialTargets.AreaOf(TutorialTargets.Find(target)!) ?? throw new InvalidOperationException($"{target} has no place on the screen");
        Vector2 at = new(area.MidX, area.MidY);
        InputState.Press(InputState.Mouse, at * Interface.Scale);
        Host.Run();
        InputState.Release(InputState.Mouse, at * Interface.Scale);
        Host.Run();
    }

    protected sealed class Opponent(string army) : IOpponent
    {
        public string Name => "Kettle";
        public IReadOnlyList<ISquad> Squads { get; } = TestArmies.Find(army)!;
    }
}
