using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>A balance that is newer than the game names figures and effects that the game doesn't have.</summary>
public sealed class MissingArtTests : IDisposable
{
    readonly OffscreenHost m_Host = new();
    readonly List<string> m_Complaints = [];

    public MissingArtTests()
    {
        FrameLoop.Reset();
        Layouts.Register(typeof(BaseDialog).Assembly);
        ArtLibrary.Shared.DrawsAtOnce = true;
        JsonObject balance = JsonNode.Parse(BalanceSource.ExpandText())!.AsObject();
        foreach (string table in (string[])["units", "projectiles", "visual_effects"])
            foreach (JsonNode? record in balance[table]!.AsArray()) record!["prefab"] = "newer " + record["prefab"];
        BalanceLoader.Load(JsonSerializer.SerializeToElement(balance));
        Log.Written += Hear;
    }

    void Hear(LogLevel level, string text) => m_Complaints.Add($"{level}: {text}");

    public void Dispose()
    {
        Log.Written -= Hear;
        FrameLoop.Reset();
        m_Host.Dispose();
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
        Assert.True(m_Host.RunUntil(() => isAnswered));
        Assert.True(battle.meta.services.value.View.IsUnitPreloaded(summoned));

        Assert.True(m_Host.RunUntil(() => battle.gameState.state.Value == BattleState.StageGameOver, 200));
        Assert.Equal(TestArmies.Find("strong")!.Count, battle.meta.groups.value.PlayerUnits.Count);
        Assert.All(m_Complaints, static complaint => Assert.Matches("^Warning: Art: .*newer ", complaint));
        Assert.Equal(m_Complaints.Distinct(), m_Complaints);
        Assert.Contains(m_Complaints, static complaint => complaint.Contains("newer arrow", StringComparison.Ordinal));
    }
}
