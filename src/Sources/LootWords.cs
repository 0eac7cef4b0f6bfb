using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>Loot tables for code that names rewards in the words of the sources: "gold x500", "item Rare", "any_scroll".</summary>
public sealed class LootWords
{
    readonly LootSource m_Source = new(new EquipmentSource());
    readonly Dictionary<string, LootData> m_Loots = [];

    /// <summary>The same words always give the same table.</summary>
    public LootData this[string words]
    {
        get
        {
            if (m_Loots.TryGetValue(words, out LootData? loot)) return loot;
            string id = m_Source.Of(words);
            JsonNode table = m_Source.Table.Single(table => (string)table!["id"]! == id)!.DeepClone();
            FixedIds.Apply(table);
            loot = new LootData();
            loot.Init(JsonSerializer.SerializeToElement(table));
            return m_Loots[words] = loot;
        }
    }
}
