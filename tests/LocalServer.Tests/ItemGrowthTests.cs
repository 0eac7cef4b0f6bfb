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

    /// <summary>Players look at an item's page before they pay: what stands there is what they can get, no less and no more.</summary>
    [Fact]
    public void A_new_item_has_what_its_page_promises()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        Random dice = new(5);
        foreach (EquipmentData data in EquipmentDataStorage.Instance.Records.DistinctBy(static item => (item.Quality, item.Type)))
        {
            ItemState[] made = [.. Enumerable.Range(0, 1000).Select(_ => NewItem.Make(data, dice))];
            Assert.All(made, item => Assert.Equal(data.GetStartingAttributes(), item.Attributes.Count));
            foreach (AttributeType type in EquipmentAttributesDataStorage.Instance.Records.First().MaximumAttributes.Keys)
            {
                float[] values =
                    [.. made.SelectMany(static item => item.Attributes).Where(one => one.Kind == AttributeNames.Of(type)).Select(static one => one.Value)];
                float least = data.GetMinimumAttributeValue(type), most = data.GetMaximumAttributeValue(type), near = (most - least) / 10;
                Assert.True(values.Length > 0 == most > 0, $"{data.Id}: {type} up to {most} is promised, {values.Length} of a thousand have it");
                if (values.Length > 0) Assert.True(values.Min() >= least && values.Min() <= least + near && values.Max() <= most && values.Max() >= most - near,
                    $"{data.Id}: {type} {least} to {most} is promised, it is {values.Min()} to {values.Max()}");
            }
        }
    }
}
