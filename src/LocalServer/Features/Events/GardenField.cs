/*
 * Fills a GardenState with a new field: Lay takes the top prizes in turn by the number of fields
 * laid, scales the other gold by market level, and shuffles the slabs that Read makes from words.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Lays a new field: the next top prize and all the other prizes, in random order.</summary>
static class GardenField
{
    static JsonObject Rules => EventRuns.Rules.Part("field");

    public static void Lay(GardenState garden, ActionContext context)
    {
        string[] top = [.. Rules.Texts("top")];
        string best = top[garden.Fields++ % top.Length];
        int level = GameData.Instance.Global.GetPlayerMarketlevel(context.Player.Campaign.LastMissionNumber);
        double[] gold = [.. Rules.List("gold_for_market_level").Select(static share => (double)share!)];
        // Levels beyond the list use its last share: with 4 shares, level 6 takes index 3.
        double share = gold[Math.Clamp(level - 1, 0, gold.Length - 1)];
        // Top must be a separate object: GardenState.Of compares by value and finds it only while
        // its slab is closed.
        garden.Top = Read(best, 1);
        garden.Slabs = [Read(best, 1), .. Rules.Texts("others").Select(words => Read(words, share))];
        context.Dice.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(garden.Slabs));
    }

    static Slab Read(string words, double goldShare)
    {
        LootData loot = RewardWords.Loot(words);
        // Equipment wins over materials, and only the first entry counts.
        if (loot.m_Equipment.Length > 0) return new() { Equipment = loot.m_Equipment[0].m_EquipmentId };
        LootItemMaterialData thing = loot.m_Materials[0];
        return MaterialsDataStorage.Instance.GetById(thing.m_MaterialId)!.Receipt switch
        {
            Receipt.Gold => new() { Gold = (int)(thing.m_Quantity * goldShare) },
            Receipt.Crystals => new() { Crystals = thing.m_Quantity },
            _ => new() { Material = thing.m_MaterialId, Amount = thing.m_Quantity },
        };
    }
}
