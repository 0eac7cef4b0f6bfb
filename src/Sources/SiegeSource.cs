using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>Sieges: a few missions and rewards that take turns along the episodes.</summary>
sealed class SiegeSource
{
    readonly JsonObject m_Source = SourceFile.Read("sieges");

    /// <summary>Adds the mission and the reward of its siege to an episode.</summary>
    public void Describe(JsonObject episode, int number)
    {
        JsonArray rewards = m_Source.List("rewards");
        Stack reward = Stack.Read(rewards[(number + number / 5) % rewards.Count]);
        episode["siege_mission"] = m_Source.Part("missions").GetAt(number % m_Source.Part("missions").Count).Key;
        episode["siege_reward_gold"] = reward.What == "gold" ? reward.Amount : 0;
        episode["siege_reward_crystals"] = reward.What == "crystals" ? reward.Amount : 0;
        episode["siege_reward_materials"] = reward.What is "gold" or "crystals" ? []
            : new JsonArray(new JsonObject { ["material_id"] = reward.What, ["amount"] = reward.Amount });
    }

    public void AddMissions(OutsideMissions missions)
    {
        foreach ((string id, JsonNode? line) in m_Source.Part("missions"))
        {
            string boss = line.Record().Text("boss");
            missions.Add(id, $"unit_{boss}", line.Record().Text("ground"), m_Source.Number("seconds"), [((int)m_Source.Number("level"), [boss])], isBoss: true);
        }
    }
}
