using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>What the missions of the campaign bring besides gold.</summary>
sealed class MissionLoot(JsonObject rules, ChestSource chests)
{
    /// <summary>One chest is drawn by weight. This weight is so large that the chest of the first win is always drawn, as long as it is available.</summary>
    const double FirstWin = 1_000_000;

    /// <summary>The entries of a mission's chest table.</summary>
    public JsonArray Chests(string mission, int number, MissionDifficulty difficulty, double gold, bool isBoss)
    {
        string word = difficulty.ToString(), like = rules.Part("chests").Text(word), quality = rules.Part("quality").Part(word).StepText(number);
        string id = $"{mission}_{(int)difficulty}_chest";
        List<(string What, double Chance)> loot = [($"memory_dust x{Math.Round(gold * rules.Part("memory_dust").Number(word))}", 1)];
        foreach ((string what, double chance) in ChestSource.Chances(rules.Part("always")))
            loot.Add((what.Replace("QUALITY", quality, StringComparison.Ordinal), chance));
        loot.Add(($"{rules.Part("dust").Text(quality)} x3", 0.7));
        if (isBoss) loot.AddRange(ChestSource.Chances(rules.Part("boss")));
        chests.OfMission(id, like, LootboxSize.Small + (int)difficulty, loot, mission, difficulty, firstWin: false, 1);

        JsonArray table = [new JsonObject { ["id"] = id, ["weight"] = 1 }];
        if (difficulty == MissionDifficulty.Normal && rules.Part("first_wins")[number.ToString(CultureInfo.InvariantCulture)] is JsonObject first)
        {
            string firstId = $"{mission}_first_win";
            chests.OfMission(firstId, like, LootboxSize.Small, ChestSource.Chances(first), mission, difficulty, firstWin: true, FirstWin);
            table.Add(new JsonObject { ["id"] = firstId, ["weight"] = FirstWin });
        }
        return table;
    }
}
