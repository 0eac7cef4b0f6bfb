using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>What a player gets for something. It is booked and written into the reply in one step, so that both always agree.</summary>
public sealed class Reward
{
    public int Gold { get; set; }
    public int Crystals { get; set; }
    readonly OrderedDictionary<string, (int Amount, bool IsRare)> m_Materials = [];
    readonly List<(ItemState Item, bool IsRare)> m_Equipment = [];

    public void Add(MaterialData material, int amount, bool isRare = false)
    {
        if (amount <= 0) return;
        // Gold and crystals have fields of their own in the reply, even when they come from a list of materials.
        if (material.Receipt is Receipt.Gold or Receipt.Crystals)
        {
            (Gold, Crystals) = material.Receipt == Receipt.Gold ? (Gold + amount, Crystals) : (Gold, Crystals + amount);
            return;
        }
        (int before, bool wasRare) = m_Materials.GetValueOrDefault(material.Id);
        m_Materials[material.Id] = (before + amount, wasRare || isRare);
    }

    public void Add(ItemState item, bool isRare = false) => m_Equipment.Add((item, isRare));

    /// <summary>Gives everything to the player. Returns what the client is told; its lists are always there, even when they are empty.</summary>
    public JsonObject Give(PlayerState player)
    {
        player.Purse.AddGold(Gold);
        player.Purse.AddCrystals(Crystals);
        JsonArray heroes = [], materials = [], equipment = [];
        foreach ((string id, (int amount, bool isRare)) in m_Materials)
        {
            MaterialData material = MaterialsDataStorage.Instance.GetById(id)!;
            if (UnitsDataStorage.Instance.GetById(material.UnitId) is { } unit && material.MaterialType == MaterialType.Unit)
            {
                // A hero's card brings the hero himself, one for each.
                for (int i = 0; i < amount; i++)
                    if (player.Hire(unit) is { } hero) heroes.Add((JsonNode)hero.Tell());
                continue;
            }
            player.Receive(material, amount);
            materials.Add((JsonNode)new JsonObject { ["id"] = id, ["amount"] = amount, ["is_rare"] = isRare });
        }
        foreach ((ItemState item, bool isRare) in m_Equipment)
        {
            player.Items.Add(item);
            JsonObject told = item.Tell();
            told["is_rare"] = isRare;
            equipment.Add((JsonNode)told);
        }
        return new JsonObject { ["gold"] = Gold, ["crystals"] = Crystals, ["heroes"] = heroes, ["equipment"] = equipment, ["materials"] = materials };
    }
}
