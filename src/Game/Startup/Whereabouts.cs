using System.Collections;

namespace Tyrmoria.Game;

/// <summary>On whose server the player is: on his own, which this game begins itself, or on a friend's.</summary>
static class Whereabouts
{
    static readonly TimeSpan s_LongestWait = TimeSpan.FromSeconds(2);

    /// <summary>None for whoever plays in his own castle, or on a server that he has named himself.</summary>
    public static JoinedServer? Joined { get; private set; }

    /// <summary>The game has no server of its own: there is one to go back to.</summary>
    public static bool IsAway { get; private set; }

    /// <param name="named">an address that the player has named for this run; none for the one that he was on last</param>
    public static void Choose(string? named)
    {
        if ((named is null ? JoinedServers.Current : JoinedServers.At(named)) is { } joined) Enter(joined);
        else if (named is null) Enter(null);
        else
        {
            (Joined, IsAway) = (null, true);
            GameConfig.UseServer(named);
        }
    }

    static void Enter(JoinedServer? server)
    {
        (Joined, IsAway) = (server, server is not null);
        if (server is not null) GameConfig.UseServer(server);
        else OwnServer.Open();
    }

    /// <summary>To another server, and there from the beginning. What was done here reaches its server first, unless that one is silent.</summary>
    /// <param name="server">none for his own castle</param>
    /// <param name="isForNow">the next start leads back to where he was</param>
    public static void Go(JoinedServer? server, bool isForNow = false)
    {
        if (!isForNow) JoinedServers.PlayOn(server);
        UIManager.Instance?.ShowGlobalLockPanel();
        new SceneObject("way to another server") { OutlivesScene = true }.Add(new Way(server));
    }

    sealed class Way(JoinedServer? server) : Behaviour
    {
        protected override void Start() => StartRoutine(Leave());

        IEnumerator Leave()
        {
            double end = GameTime.RealtimeSinceStartup + s_LongestWait.TotalSeconds;
            yield return Wait.Until(() => !RequestsManager.Instance.HasAnyOrderedRequests() || GameTime.RealtimeSinceStartup > end);
            RequestsManager.Instance.StopAndReset();
            OwnServer.Current?.Object.DestroyNow();
            Enter(server);
            UIManager.Instance?.RestartGame();
            Object.Destroy();
        }
    }
}
