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
}
