using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("dungeons")]
public sealed class DungeonsState : PlayerPart
{
    /// <summary>The deepest level that was finished, by dungeon.</summary>
    public Dictionary<string, int> Finished { get; init; } = [];

    /// <summary>Until when a dungeon is open because the player has paid crystals for it.</summary>
    public Dictionary<string, DateTime> OpenUntil { get; init; } = [];

    public int Attempts { get; set; }

    /// <summary>The attempts that were bought today. Each makes the next one dearer.</summary>
    public int Bought { get; set; }
    public DateTime CountedAt { get; set; }

    /// <summary>The fight that the player is in, or was in when the game ended.</summary>
    public DungeonFight? Fight { get; set; }

    static DungeonsConfigData Rules => GameData.Instance.Dungeons;

    public int Price => Rules.DefaultAttemptBuyPrice + Bought * Rules.AttemptBuyPriceIncrement;

    /// <summary>A new day brings its own number of attempts; what was left of the old one is gone.</summary>
    public void CountAttempts(DateTime now)
    {
        if (!Timers.HasPassed(Rules.ResetTimer!, CountedAt, now)) return;
        (Attempts, Bought, CountedAt) = (Rules.GetFreeAttemptsForDayOfWeek((int)now.DayOfWeek), 0, now);
    }

    public bool IsOpen(DungeonData dungeon, DateTime now) => dungeon.IsOpen(now, OpenUntil.GetValueOrDefault(dungeon.Id));

    /// <summary>Tells the client about an interrupted fight, unless its level is no longer in the balance.</summary>
    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        if (Fight is { } fight && DungeonMissionsDataStorage.Instance.GetById(fight.LevelId) is not null)
            profile["resolutions"]!["dungeon"] = new JsonObject { ["token"] = fight.Token, ["missionId"] = fight.LevelId };
    }
}

public sealed record DungeonFight(string Token, string LevelId);

partial class PlayerState { public DungeonsState Dungeons => Part<DungeonsState>(); }
