using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

/// <summary>Abilities that no designer would write: every moment with every reach and every impact, effects and missiles included.</summary>
public sealed class RandomAbilitiesTests
{
    static readonly string[] s_Moments =
    [
        "", "aura", "every 1s", "every 4s", "2 hits", "taken 2", "hit 60%", "crit 60%", "struck 60%", "hurt 60%", "cast 60% any", "death 60% any",
        "corpse 60% any", "health<70% /2s"
    ];
    static readonly string[] s_Reaches =
    [
        "self", "foe", "other", "fallen ally", "weakest ally[hurt]", "enemies 3 around foe", "allies 4 around self", "enemies cone 4", "enemies line 9",
        "all allies", "all enemies[burning]", "2 weakest enemies", "1 strongest allies"
    ];
    static readonly string?[] s_Effects = [null, null, "meteor", "lightning", "glow", "flash", "nothing"];

    [Fact, Slow]
    public void Nothing_that_abilities_can_do_to_one_another_breaks_a_battle()
    {
        for (int seed = 0; seed < 100; seed++)
        {
            using Arena arena = new();
            List<string> told = [];
            try { Fight(arena, new Random(seed), told); }
            catch (Exception exception) { throw new InvalidOperationException($"Fight {seed}: {string.Join(" | ", told)}", exception); }
        }
    }

    static void Fight(Arena arena, Random random, List<string> told)
    {
        string unused = arena.PoolsInUse();
        List<UnitEntity> units = [];
        for (int i = 0; i < 6; i++)
        {
            string record = random.Next(3) == 0 ? ArenaRecords.Archer : ArenaRecords.Fighter;
            (float x, float z) = (random.Next(2, 8), random.Next(-3, 4));
            units.Add(i % 2 == 0 ? arena.Player(-x, z, record) : arena.Enemy(x, z, record));
        }
        for (int i = 0; i < 3 * units.Count; i++)
        {
            string sentence = $"{Any(s_Moments)} → {Any(s_Reaches)}: {Any(EveryImpact.Sentences)} + {Any(EveryImpact.Sentences)}; "
                + $"{Any(s_Reaches)}: {Any(EveryImpact.Sentences)}";
            // Whoever else calls helpers would call more of them for each helper, and fill the field in seconds.
            if (!sentence.StartsWith("every 4s → self", StringComparison.Ordinal)) sentence = sentence.Replace("Summon fighter x2 4s", "Heal 1");
            string? effect = Any(s_Effects), missile = random.Next(4) == 0 ? "arrow" : null;
            told.Add($"{sentence} [{effect} {missile}]");
            arena.Give(units[i / 3], sentence, json =>
            {
                (json["vfx"], json["projectile_id"]) = (effect, missile);
                json["effects"]![0]!["impacts"]![0]!["object_vfx"] = Any(s_Effects);
            });
        }
        arena.Fight();
        Dictionary<int, (int Action, int Frames)> idle = [];
        for (int frame = 0; frame < 30 * 32; frame++)
        {
            if (frame % 50 == 0) arena.Luck = random.NextSingle();
            arena.Frame();
            foreach (UnitEntity unit in arena.Contexts.unit.GetEntities([]))
            {
                Assert.True(float.IsFinite(unit.health.Value + unit.position.Value.X + unit.position.Value.Z + unit.attackDamage.Value), "not a number");
                int action = unit.hasAction ? unit.action.Id : -1;
                (int last, int frames) = idle.GetValueOrDefault(unit.id.Value);
                idle[unit.id.Value] = (action, action == last && IsFreeAndIdle(arena.Contexts, unit) ? frames + 1 : 0);
                Assert.True(frames < 20, $"unit {unit.id.Value} was forgotten and stands idle");
            }
        }
        foreach (UnitEntity unit in arena.Contexts.unit.GetEntities([])) unit.isDestroyed = true;
        arena.Run(2);
        Assert.Equal(unused, arena.PoolsInUse());

        T Any<T>(T[] words) => words[random.Next(words.Length)];
    }

    static bool IsFreeAndIdle(Contexts contexts, UnitEntity unit) =>
        contexts.gameState.state.Value == BattleState.StageInProgress && unit.IsAlive() && !(unit.HasStun() || unit.HasSleep() || unit.HasFear())
        && unit is { hasMove: false, hasAttackMoveToTarget: false, isAttackFindTarget: false }
        && (!unit.hasAction || contexts.action.GetEntityWithId(unit.action.Id) is null);
}
