using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>
/// A player in the middle of the game, for previews and tests of screens: read from a server's reply like any other player, so that all prices, powers and
/// badges are real.
/// </summary>
static class SamplePlayer
{
    /// <summary>The time at which every preview begins, so that everything that waits for a time looks as the file defines it.</summary>
    static readonly DateTime s_Now = new(2026, 5, 14, 18, 20, 0, DateTimeKind.Utc);

    /// <summary>Makes this the current player, in the original state, whatever another preview has changed.</summary>
    /// <param name="change">changes the reply before it is read</param>
    public static PlayerProfile Enter(Action<JsonObject>? change = null)
    {
        BattleStart.LoadBalance();
        ServerTime.Update(s_Now, 0);
        JsonObject told = SourceFile.Parse("previews/profile.json");
        FixedIds.Apply(told);
        change?.Invoke(told);

        PlayerProfile player = PlayerProfile.Instance;
        player.Reset();
        // Prevents the game from sending the player's power, because a preview has no server.
        player.LastPostedHeroesPowerTime = DateTime.MaxValue.AddDays(-1);
        player.Init(told);
        player.IdleGrindInfo.UpdateInfo(told["idle_grind"]!.AsObject());
        GuildManager.Instance.Reset();
        UINotificationsManager.Instance.Reset();
        UINotificationsManager.Instance.Init(told["news"]!.AsObject());
        return player;
    }
}
