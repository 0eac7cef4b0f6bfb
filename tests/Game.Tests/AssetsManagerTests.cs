using Tyrmoria.Balance;
using Tyrmoria.Battle;

namespace Tyrmoria.Game.Tests;

public sealed class AssetsManagerTests : GameTest
{
    readonly Contexts m_Contexts = new();

    public AssetsManagerTests() => BattleStart.LoadBalance();

    SpawnEntity Ask(AssetsManager assets, UnitData unit)
    {
        SpawnEntity spawn = m_Contexts.spawn.CreateEntity();
        spawn.AddUnitPreset(unit.Id, 1, 1, 1, null, null, null);
        assets.PreloadUnit(spawn, unit);
        return spawn;
    }

    /// <summary>Or the time that a disk takes would decide the battle.</summary>
    [Fact]
    public void Units_appear_in_the_order_in_which_they_were_asked_for()
    {
        AssetsManager assets = new(m_Contexts);
        UnitData known = UnitsDataStorage.Instance.GetById("osric")!, unknown = UnitsDataStorage.Instance.GetById("adela")!;
        assets.PreloadUnit(known, null);
        Assert.True(Host.RunUntil(() => assets.ContainsUnit(known)));

        SpawnEntity first = Ask(assets, unknown), second = Ask(assets, known);
        Assert.False(second.isPreloaded);
        Assert.True(Host.RunUntil(() => second.isPreloaded));
        Assert.True(first.isPreloaded);
        assets.Destroy();
    }

    [Fact]
    public void Who_can_be_summoned_can_still_come_when_the_last_of_his_kind_has_gone()
    {
        AssetsManager assets = new(m_Contexts);
        UnitData unit = UnitsDataStorage.Instance.GetById("osric")!;
        string address = unit.GetTemplateAssetPath();
        SpawnEntity first = Ask(assets, unit);
        Assert.True(Host.RunUntil(() => first.isPreloaded));
        assets.CreateFigure(address);
        assets.PreloadUnits([address], static () => { });
        assets.ReleaseUnitTemplate(address);
        Assert.True(assets.ContainsUnit(unit));
        // The next stage has nobody who would call him.
        assets.PreloadUnits([], static () => { });
        Assert.False(assets.ContainsUnit(unit));
        assets.Destroy();
    }
}
