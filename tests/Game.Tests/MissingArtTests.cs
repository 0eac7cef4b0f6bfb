using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>A balance that is newer than the game names figures and effects that the game doesn't have.</summary>
public sealed class MissingArtTests : GameTest
{
    public MissingArtTests()
    {
        JsonObject balance = JsonNode.Parse(BalanceSource.ExpandText())!.AsObject();
        foreach (string table in (string[])["units", "projectiles", "visual_effects"])
            foreach (JsonNode? record in balance[table]!.AsArray()) record!["prefab"] = "newer " + record["prefab"];
        BalanceLoader.Load(JsonSerializer.SerializeToElement(balance));
    }

    public override void Dispose()
    {
        base.Dispose();
        BalanceLoader.Load(BalanceSource.Expand());
    }

    [Fact]
    public void Stand_ins_fight_to_the_end_and_each_is_told_once()
    {
        BattleStart.Open(TestBattle.OfCampaign("6-1", "strong", 7));
        Contexts battle = UIManager.Instance!.BattleContexts!;
        bool isAnswered = false;
        UnitData summoned = UnitsDataStorage.Instance.GetById("hawk")!;
        battle.meta.services.value.View.PreloadUnit(summoned, () => isAnswered = true);
        Assert.True(Host.RunUntil(() => isAnswered));
        Assert.True(battle.meta.services.value.View.IsUnitPreloaded(summoned));

        Assert.True(Host.RunUntil(() => battle.gameState.state.Value == BattleState.StageGameOver, 200));
        Assert.Equal(TestArmies.Find("strong")!.Count, battle.meta.groups.value.PlayerUnits.Count);
        Assert.All(Complaints, static complaint => Assert.Matches("^Warning: Art: .*newer ", complaint));
        Assert.Equal(Complaints.Distinct(), Complaints);
        Assert.Contains(Complaints, static complaint => complaint.Contains("newer arrow", StringComparison.Ordinal));
    }
}
