using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

public sealed class StatisticsTests
{
    static JsonObject Json(string text) => JsonNode.Parse(text)!.AsObject();

    [Fact]
    public void Of_many_stages_the_last_five_are_kept()
    {
        using HeadlessBattle battle = Battles.Start(BattleMode.Pvp);
        BattleStatistics statistics = battle.Statistics!;
        for (int stage = 1; stage <= 7; stage++)
        {
            battle.Contexts.gameState.ReplaceStage(stage, 7);
            statistics.StartNewStage(battle.Contexts);
        }
        JsonObject json = statistics.ToJson(true);
        Assert.Equal([7, 6, 5, 4, 3], json["stages"]!.AsArray().Select(stage => (int)stage!["stage"]!));
        Assert.Equal(json.ToJsonString(), BattleStatistics.Read(json)!.ToJson(true).ToJsonString());
    }

    [Fact]
    public void Damage_is_booked_for_the_squad_and_its_summons()
    {
        using Arena arena = new();
        BattleStatistics statistics = arena.Contexts.gameState.statistics.Value!;
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        statistics.StartNewStage(arena.Contexts);
        for (int i = 0; i < 3; i++)
        {
            UnitEntity wolf = arena.Player(0, 0, ArenaRecords.Fighter);
            wolf.AddSummon(witch.id.Value);
            statistics.AddSummonedUnit(wolf);
            statistics.LogDamageApply(wolf, 10);
        }
        statistics.LogDamageReceive(ogre, 5);
        statistics.LogDamageReceive(arena.Enemy(), 5);
        statistics.LogHealApply(null, 5);

        SquadStatistics squad = Assert.Single(statistics.GetCurrentStageStatistics()!.PlayerSquads);
        Assert.Equal((3, 30), (squad.SummonedUnits!["fighter"].Amount, squad.GetSquadTotalDamageApplied()));
        Assert.Equal(5, statistics.GetPlayerDamageDoneInSiege());
        statistics.SwapValues();
        Assert.Equal(30, Assert.Single(statistics.GetCurrentStageStatistics()!.EnemySquads).GetSquadMaxDamageApplied());
    }

    /// <summary>Two burning runners had taken more than everybody else had dealt, and who sends helpers home had dealt most of all.</summary>
    [Theory, InlineData("self"), InlineData("farthest ally")]
    public void What_somebody_does_to_his_own_side_counts_for_nobody(string whom)
    {
        using Arena arena = new();
        BattleStatistics statistics = arena.Contexts.gameState.statistics.Value!;
        arena.Player();
        UnitEntity runner = arena.Enemy(), friend = arena.Enemy();
        AbilityEntity burst = arena.Give(runner, $"taken 99 → {whom}: Damage 60");
        statistics.StartNewStage(arena.Contexts);
        arena.Apply(burst);
        arena.Frame();
        Assert.False((whom == "self" ? runner : friend).IsAlive());
        Assert.Equal(0, statistics.GetPlayerDamageDoneInSiege());
        Assert.All(statistics.GetCurrentStageStatistics()!.EnemySquads, static squad => Assert.Equal(0, squad.GetSquadTotalDamageApplied()));
    }

    [Theory]
    [InlineData("""{"stages":[]}""", true), InlineData("{}", true), InlineData("""{"stages":5}""", false), InlineData("""{"stages":[{"stage":1}]}""", false)]
    [InlineData("""{"stages":[{"stage":1,"player":[],"enemy":[{"hero":{"refId":"a","dmgOut":"much"}}]}]}""", false)]
    public void Documents_are_read_whole_or_not_at_all(string text, bool isRead) => Assert.Equal(isRead, BattleStatistics.Read(Json(text)) is not null);

    [Fact]
    public void Too_many_stages_from_elsewhere_are_cut()
    {
        JsonArray stages =
            [.. Enumerable.Range(1, 9).Select(stage => new JsonObject { ["stage"] = stage, ["player"] = new JsonArray(), ["enemy"] = new JsonArray() })];
        Assert.Equal(5, BattleStatistics.Read(new JsonObject { ["stages"] = stages })!.ToJson(false)["stages"]!.AsArray().Count);
    }
}
