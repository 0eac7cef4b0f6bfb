using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("scouts")]
public sealed class ScoutsState : PlayerPart
{
    public Uses Helps { get; init; } = new();

    /// <summary>The time of the last find. Scouts find something at fixed hours.</summary>
    public DateTime Found { get; set; }

    internal override void Begin(PlayerState player, DateTime now) => Helps.Last = player.CreatedAt;

    internal override void BeginAnew(ActionContext context) => ScoutActions.GiveBack(context);

    internal override void CatchUp(ActionContext context) => ScoutDays.Settle(context);

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["scout_help_attempts"] = Helps.Count;
        profile["scout_help_attempts_reset"] = Wire.Time(Helps.Last);
    }
}

/// <summary>Everything that the scouts of players and neighbours have found, until it leaves.</summary>
[StoredAs("finds")]
public sealed class FindsState : WorldPart
{
    [StoredOneByOne]
    public Dictionary<string, ScoutFind> All { get; init; } = [];
}

/// <summary>A party of the Hollow at a place of the map.</summary>
public sealed class ScoutFind
{
    public required string Id { get; init; }
    public required string OwnerId { get; init; }

    /// <summary>Its record in the balance.</summary>
    public required string MissionId { get; init; }
    public required string SpawnId { get; init; }
    public required DateTime End { get; init; }

    /// <summary>When the find was shared with the guild; null while it isn't.</summary>
    public DateTime? Shared { get; set; }

    /// <summary>The enemies with the health that the last fight has left them; null while they are unhurt.</summary>
    public JsonObject? Enemies { get; set; }

    /// <summary>The damage in percent of the find's health.</summary>
    public double Damage { get; set; }

    /// <summary>How often the player who found it has fought here.</summary>
    public int Attempts { get; set; }

    /// <summary>Players who have fought here.</summary>
    public HashSet<string> Fighters { get; init; } = [];

    /// <summary>The time up to which the neighbours' fights are computed.</summary>
    public DateTime Until { get; set; }

    /// <summary>The fight that is running now; nobody else may fight meanwhile.</summary>
    public GuildFight? Fight { get; set; }

    internal bool IsBeaten => Damage >= 100;
    internal ScoutMissionData? Mission => ScoutMissionsDataStorage.Instance.GetById(MissionId);

    internal MissionHp ReadEnemies()
    {
        MissionHp enemies = new();
        // Enemies that a newer balance can't read any more are replaced by unhurt ones.
        if (Enemies is null || !enemies.Init(Enemies) || enemies.CalculateTotalMaxHp() <= 0) enemies.Init(Mission!);
        return enemies;
    }

    internal void Keep(MissionHp enemies) => (Enemies, Damage) = (enemies.ToJson(), enemies.GetMissionCompletionPercent());
}

partial class PlayerState { public ScoutsState Scouts => Part<ScoutsState>(); }
partial class WorldState { public FindsState Finds => Part<FindsState>(); }
