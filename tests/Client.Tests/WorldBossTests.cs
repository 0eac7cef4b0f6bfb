/*
 * Plays through world bosses on the client: which bosses are listed, what a fight costs, when the
 * list falls due and how a fight begins and ends. Told writes one boss as the server's JSON, and
 * List hands such bosses to the one shared WorldBossesManager and returns the first mission it
 * kept. The constructor resets that manager before each test, so a test must call List before it
 * reads a boss. Time passes through Clock.Advance, and the fight's two server calls are answered
 * by ScriptedLine.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;

namespace Tyrmoria.Client.Tests;

/// <summary>It is Thursday evening. One boss stays until tomorrow.</summary>
public sealed class WorldBossTests : PlayerTest
{
    static readonly DateTime s_End = new(2026, 5, 15, 12, 0, 0, DateTimeKind.Utc);

    static WorldBossesManager Bosses => WorldBossesManager.Instance;

    public WorldBossTests() => Bosses.Reset();

    static JsonObject Told(int attempts = 0, float progress = 0, string boss = "great_titan") => new()
    {
        ["mission_id"] = $"visit of {boss}", ["reference_id"] = boss, ["stage"] = 4, ["attempts"] = attempts,
        ["progress"] = progress, ["spawn_id"] = "spawn_3", ["mission_end"] = s_End.ToString("O"),
    };

    /// <summary>
    /// Replaces the whole list, and needs at least one boss the manager knows, since Missions[0]
    /// fails on an empty list.
    /// </summary>
    static WorldBossMissionInfo List(params JsonObject[] bosses)
    {
        Bosses.UpdateBossMissionsInfo(new JsonObject { ["world_bosses"] = new JsonArray([.. bosses]) });
        return Bosses.Missions[0];
    }

    [Theory]
    [InlineData(0, 2, -2, 0)]
    [InlineData(2, 0, 0, 30)]
    [InlineData(5, 0, 3, 120)]
    [InlineData(40, 0, 3, 120)]
    public void Two_fights_are_free_and_each_later_one_costs_more_up_to_the_last_price(int attempts, int free, int step, int price)
    {
        // The step is the number of attempts less the two free ones, held at 3: 0 gives -2, 5
        // gives 3 and 40 still gives 3, so the price stays at 120.
        WorldBossMissionInfo boss = List(Told(attempts));
        Assert.Equal((free, step, price, free > 0), (boss.GetFreeAttemptsLeft(), boss.GetBuyStep(), boss.GetPrice(), Bosses.IsFreeFightAvailable()));
        // Without a free fight there is nothing to count down to, and the timer answers with
        // TimeSpan.MinValue instead of a remaining time.
        Assert.Equal(free > 0 ? s_End - ServerTime.UtcNow : TimeSpan.MinValue, Bosses.GetBossExpiredTimer());
    }

    /// <summary>Whoever has waited for the next boss at the one that can't be fought any more reads no further time there.</summary>
    [Fact]
    public void The_next_boss_brings_free_fights_when_it_comes()
    {
        List(Told(attempts: 2));
        // Stops one second short of the next boss, so that the two checks stand on either side of
        // the very moment.
        Clock.Advance(WorldBossesManager.NextBoss - ServerTime.UtcNow - TimeSpan.FromSeconds(1));
        Assert.False(Bosses.IsFreeFightAvailable());
        Clock.Advance(TimeSpan.FromSeconds(1));
        Assert.True(Bosses.IsFreeFightAvailable());
    }

    [Fact]
    public void A_hurt_boss_hits_as_hard_as_ever()
    {
        // A missing power would be null, and null equals null below; this line makes sure there is
        // a number to compare.
        Assert.True(Power(0) > 0);
        Assert.Equal(Power(0), Power(80));

        static double? Power(float progress)
        {
            WorldBossMissionConfig mission = new(List(Told(progress: progress)), 0);
            return BattleKind.Of(mission).GetEnemyPower(mission);
        }
    }

    [Fact]
    public void The_list_is_due_when_a_boss_comes_or_leaves_and_gone_with_the_guild()
    {
        Assert.True(Bosses.NeedUpdateWorldBosses());
        // The unknown boss is left out and logged once, so one of the two remains.
        WorldBossMissionInfo boss = List(Told(), Told(boss: "somebody new"));
        Assert.Equal((1, 1), (Bosses.Missions.Count, Logged.Count(static line => line.StartsWith("Unknown world boss mission", StringComparison.Ordinal))));
        Assert.False(Bosses.NeedUpdateWorldBosses() || boss.IsFinished());
        Assert.True(List(Told(progress: 100)).IsFinished());
        // At the end itself the list is already due while the boss isn't finished yet; that
        // follows a second later.
        Clock.Advance(s_End - ServerTime.UtcNow);
        Assert.True(Bosses.NeedUpdateWorldBosses() && !boss.IsFinished());
        Clock.Advance(TimeSpan.FromSeconds(1));
        Assert.True(boss.IsFinished());
        Player.ClearGuild();
        Assert.True(Bosses.Missions.Count == 0 && !boss.IsAvailable());
    }

    [Fact]
    public void A_fight_begins_with_the_enemies_as_others_have_left_them()
    {
        // Two attempts use up the free fights, so this one costs 30 crystals and raises the
        // attempts to 3.
        WorldBossMissionInfo boss = List(Told(attempts: 2));
        boss.UpdateInfo(new JsonObject { ["stage"] = 4, ["progress"] = 0 });
        (string? hash, float whole) = (boss.Hash, boss.MissionHp.CalculateTotalMaxHp());
        // Built from the same data and bonus level as the boss, so its JSON fits him; a quarter of
        // his health is gone, which matches the progress of 25.
        MissionHp hurt = new();
        hurt.Init(boss.Data!, boss.GetBossBonuslevel());
        hurt.Wound(whole / 4);
        ScriptedLine.Use(("GUILDS.BOSS.START", _ => new()
        {
            ["token"] = "a knee", ["world_boss"] = new JsonObject { ["stage"] = 4, ["progress"] = 25, ["data"] = hurt.ToJson() }
        }), ("GUILDS.BOSS.END", static told =>
        {
            // Others had done 25 percent before, so a victory reports the remaining 75 as this
            // fight's own share.
            Assert.Equal(("a knee", "victory", 75), ((string?)told["token"], (string?)told["result"], (int)Math.Round((double)told["progress"]!)));
            return [];
        }));
        int crystals = Player.Gems;
        WorldBossKind.Begin(boss, boss.GetPrice(), [], static () => { }, static _ => false);
        Answer();
        Assert.Equal((crystals - 30, 3, "a knee"), (Player.Gems, boss.Attempts, boss.Token));
        Assert.True(boss.Hash != hash && Math.Abs(boss.MissionHp.CalculateTotalCurrentHp() - whole * 0.75f) < whole / 1000);

        // A boss who heals himself faster than he is hurt isn't healthier for the next one who comes, and nobody has done him good.
        boss.MissionHp.Finish(0, static squad => squad.Hero.m_MaxHp);
        // Reporting each squad at full health would make the damage negative; it stays at 0, and
        // the 25 percent from before remain.
        Assert.Equal((0, 25), (boss.MissionHp.GetLastEnemyDamagePercent(), (int)Math.Round(boss.MissionHp.GetMissionCompletionPercent())));

        // With 0 for each squad the boss is down, which gives the 75 that the scripted end
        // expects.
        boss.MissionHp.Finish(0, static _ => 0);
        WorldBossKind.Finish(boss, isVictory: true, static _ => { }, static _ => false);
        Answer();
        // It has got up again; nobody knows how.
        Assert.True(Bosses.NeedUpdateWorldBosses());
    }
}
