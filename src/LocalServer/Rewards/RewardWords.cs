using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Rewards as the files of <c>content/server</c> write them: "gold x500", "item Rare", "any_scroll", "wooden_chest".</summary>
static class RewardWords
{
    static readonly Lazy<LootWords> s_Loots = new();

    /// <summary>The loot table that the words stand for.</summary>
    public static LootData Loot(string words) => s_Loots.Value[words];

    public static void Add(this Reward reward, string words, Random dice)
    {
        if (LootboxesDataStorage.Instance.GetById(words) is { } chest) LootRoll.Open(chest, reward, dice);
        else LootRoll.Add(s_Loots.Value[words], reward, isRare: false, dice);
    }

    /// <summary>Adds rewards that have a chance each: { "iron_dust x2": 0.3 }.</summary>
    public static void AddByChance(this Reward reward, JsonObject chances, Random dice)
    {
        foreach ((string words, JsonNode? chance) in chances)
            if (dice.NextDouble() < (double)chance!) reward.Add(words, dice);
    }
}
