using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer.Tests;

public sealed class ItemGrowthTests
{
    /// <summary>Screens round: six hundredths of fourteen and a half are nothing to look at.</summary>
    [Fact]
    public void Each_level_of_a_weapon_can_be_seen()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        EquipmentData knife = EquipmentDataStorage.Instance.GetById("bent_bread_knife")!;
        for (int seed = 0; seed < 30; seed++)
        {
            ItemState item = NewItem.Make(knife, new Random(seed));
            for (int level = 1; level <= GameData.Instance.Global.MaxEnhanceLevel; level++)
            {
                float before = MathF.Round(item.Attributes[0].Value);
                item.GrowTo(level);
                Assert.True(MathF.Round(item.Attributes[0].Value) > before, $"seed {seed}, level {level}: {before} stays");
            }
        }
    }
}
