using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>What guilds do against the great ones, and how far they have ever come.</summary>
[StoredAs("bosses")]
public sealed class BossesState : WorldPart
{
    /// <summary>The last one of each guild in each part of the world.</summary>
    [StoredOneByOne]
    public Dictionary<string, BossHunt> Hunts { get; init; } = [];

    /// <summary>What guilds have reached, by boss and guild.</summary>
    [StoredOneByOne]
    public Dictionary<string, Dictionary<string, BossFame>> Fame { get; init; } = [];

    /// <summary>A guild has come further, or begins anew.</summary>
    internal void Tell(BossHunt hunt)
    {
        if (!Fame.TryGetValue(hunt.BossId, out Dictionary<string, BossFame>? guilds)) Fame[hunt.BossId] = guilds = [];
        double reached = hunt.Stage + hunt.Progress / 100;
        BossFame? known = guilds.GetValueOrDefault(hunt.GuildId);
        double best = Math.Max(reached, known?.Best ?? 0);
        // It comes back nearly as strong as it was: that alone is nothing that anybody has reached.
        double last = hunt.Stage > hunt.FirstStage || hunt.Progress > 0 ? reached : 0;
        // The same boss may have gone to another part of the world since.
        guilds[hunt.GuildId] = known is not null && known.LastVisit > hunt.Start ? known with { Best = best } : new BossFame(best, hunt.Start, last);
    }
}

/// <summary>How far a guild has come: the stage, and its share behind the point.</summary>
public sealed record BossFame(double Best, DateTime LastVisit, double Last);

/// <summary>A guild against the great one of one visit.</summary>
public sealed class BossHunt
{
    public required string Id { get; init; }
    public required string GuildId { get; init; }
    public required string BossId { get; init; }
    public required string SpawnId { get; init; }
    public required DateTime Start { get; init; }
    public required DateTime End { get; init; }

    /// <summary>The one with which the visit began: the boss knows how far this guild has come.</summary>
    public int FirstStage { get; init; } = 1;

    /// <summary>Each time that the boss falls it gets up again, stronger.</summary>
    public int Stage { get; set; } = 1;

    /// <summary>When the boss got up at its present level.</summary>
    public DateTime StageSince { get; set; }

    /// <summary>As hurt as the last fight left them; none while nobody has touched them in this stage.</summary>
    public JsonObject? Enemies { get; set; }

    /// <summary>In percent of this stage.</summary>
    public double Progress { get; set; }

    /// <summary>What each one has done, in percent of a stage, from the first stage of the visit on.</summary>
    public List<Dictionary<string, double>> Shares { get; init; } = [[]];

    /// <summary>How often each player has fought.</summary>
    public Dictionary<string, int> Attempts { get; init; } = [];

    /// <summary>What neighbours do is reckoned up to here.</summary>
    public DateTime Until { get; set; }

    /// <summary>Nobody else fights meanwhile.</summary>
    public GuildFight? Fight { get; set; }

    /// <summary>It is over, and everybody has his share.</summary>
    public bool IsPaid { get; set; }

    /// <summary>Nothing of it is left, however often it could get up.</summary>
    internal bool IsBeaten => Progress >= 100;
    internal int HighestBeaten => IsBeaten ? Stage : Stage - 1;

    /// <summary>Levels that were beaten in this visit.</summary>
    internal int BeatenStages => HighestBeaten - FirstStage + 1;

    internal MissionHp ReadEnemies()
    {
        MissionHp enemies = new();
        WorldBossMissionData boss = WorldBossMissionsDataStorage.Instance.GetById(BossId)!;
        // What a newer balance can't read any more stands there unhurt.
        if (Enemies is null || !enemies.Init(Enemies) || enemies.CalculateTotalMaxHp() <= 0) enemies.Init(boss, boss.GetBossLevelBonus(Stage));
        return enemies;
    }

    /// <summary>Somebody has fought, and this is what he left.</summary>
    internal void Keep(MissionHp enemies, string fighter, DateTime time)
    {
        double before = Progress;
        Progress = enemies.GetMissionCompletionPercent();
        Dictionary<string, double> shares = Shares[^1];
        shares[fighter] = shares.GetValueOrDefault(fighter) + Math.Max(0, Progress - before);
        Enemies = enemies.ToJson();
        if (!IsBeaten || Stage >= BossRules.LastStage) return;
        Stage++;
        (StageSince, Enemies, Progress) = (time, null, 0);
        Shares.Add([]);
    }
}

partial class WorldState { public BossesState Bosses => Part<BossesState>(); }
