using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

/// <summary>Enemies that stay as hurt as the last attempt left them.</summary>
public sealed class CarriedHealthTests
{
    [Fact]
    public void An_attempt_goes_on_where_the_last_one_ended()
    {
        ArenaRecords.Load();
        Battles.Raid raid = new();
        raid.MissionHp.Start();
        float full = raid.MissionHp.CalculateTotalMaxHp();

        using (HeadlessBattle battle = Battles.Start(new ScoutMissionConfig(raid, ScoutMissionMode.Mission, 0)))
        {
            while (battle.State != BattleState.StageInProgress) battle.Step();
            battle.Contexts.meta.groups.value.EnemyUnits.GetSingleEntity()!.ReplaceHealth(0);
            battle.Step();
            while (battle.State != BattleState.StageInProgress) battle.Step();
            UnitEntity second = battle.Contexts.meta.groups.value.EnemyUnits.GetSingleEntity()!;
            second.ReplaceHealth(100);
            battle.Contexts.gameState.isSurrender = true;
            battle.Run();
        }
        Assert.Equal(1, raid.MissionHp.CurrentStageIndex);
        Assert.Equal(100, raid.MissionHp.CalculateTotalCurrentHp(), 0.01f);
        Assert.Equal((full - 100) / full * 100, raid.MissionHp.GetMissionCompletionPercent(), 0.01f);
        Assert.Equal(raid.MissionHp.GetMissionCompletionPercent(), raid.MissionHp.GetLastEnemyDamagePercent(), 0.01f);

        using HeadlessBattle next = Battles.Start(new ScoutMissionConfig(raid, ScoutMissionMode.Mission, 0));
        while (next.State != BattleState.StageInProgress) next.Step();
        UnitEntity left = next.Contexts.meta.groups.value.EnemyUnits.GetSingleEntity()!;
        Assert.Equal((2, 100, raid.MissionHp.GetStage(1)!.Squads[0].Hero.m_MaxHp),
            (next.Contexts.gameState.stage.Current, left.health.Value, left.maxHealth.Value));
    }

    [Fact]
    public void It_survives_its_document_and_refuses_a_broken_one()
    {
        ArenaRecords.Load();
        MissionHp hp = new Battles.Raid().MissionHp, copy = new();
        string text = hp.ToJson().ToJsonString();
        Assert.True(copy.Init(JsonNode.Parse(text)!.AsObject()));
        Assert.Equal(text, copy.ToJson().ToJsonString());

        foreach (string broken in (string[])[text.Replace("\"stage_index\":1", "\"stage_index\":7"),
            text.Replace("\"stage_index\":1", "\"stage_index\":0"), text.Replace("hero_hp", "hp"), "{}"])
            Assert.False(copy.Init(JsonNode.Parse(broken)!.AsObject()));
        Assert.Equal(text, copy.ToJson().ToJsonString());

        Assert.True(copy.Init(JsonNode.Parse(text.Replace("\"wolf\"", "\"nobody\""))!.AsObject()));
        Assert.Empty(copy.GetStage(0)!.Squads);
        Assert.Equal(100, copy.GetMissionCompletionPercent());
    }

    [Fact]
    public void Others_wound_the_enemies_one_after_another()
    {
        ArenaRecords.Load();
        MissionHp hp = new Battles.Raid().MissionHp;
        float first = hp.GetStage(0)!.Squads.Sum(squad => squad.Hero.Hp()), all = hp.CalculateTotalMaxHp();

        hp.Wound(first + 10);
        Assert.Equal(1, hp.CurrentStageIndex);
        Assert.Equal(all - first - 10, hp.CalculateTotalCurrentHp(), 0.01f);

        hp.Wound(all);
        Assert.Equal((hp.StagesCount, 100), (hp.CurrentStageIndex, hp.GetMissionCompletionPercent()));
    }
}
