using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>
/// A player in the middle of the game, for previews and tests of screens. He comes as a server's reply and is read like any
/// other, so that all prices, powers and badges are true.
/// </summary>
static class SamplePlayer
{
    /// <summary>His evening. From here on the clock runs, and everything that waits for a time is seen as it stands in the file.</summary>
    static readonly DateTime s_Now = new(2026, 5, 14, 18, 20, 0, DateTimeKind.Utc);

    /// <summary>Makes him the player, as he was at first, whatever a preview has done to him.</summary>
    /// <param name="change">what is different about him this time</param>
    public static PlayerProfile Enter(Action<JsonObject>? change = null)
    {
        BattleStart.LoadBalance();
        ServerTime.Update(s_Now, 0);
        JsonObject told = SourceFile.Parse("previews/profile.json");
        FixedIds.Apply(told);
        change?.Invoke(told);

        PlayerProfile player = PlayerProfile.Instance;
        player.Reset();
        // His power is known already; a preview has nobody to tell it to.
        player.LastPostedHeroesPowerTime = DateTime.MaxValue.AddDays(-1);
        player.Init(told);
        player.IdleGrindInfo.UpdateInfo(told["idle_grind"]!.AsObject());
        GuildManager.Instance.Reset();
        UINotificationsManager.Instance.Reset();
        UINotificationsManager.Instance.Init(told["news"]!.AsObject());
        return player;
    }
}
