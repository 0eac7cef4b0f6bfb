using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The player's equipment, worn and loose.</summary>
[StoredAs("items")]
public sealed class ItemsState : PlayerPart
{
    [StoredOneByOne]
    public Dictionary<string, ItemState> Equipment { get; init; } = [];

    /// <summary>A new attribute that the player has neither kept nor taken back: the game may be closed before the decision.</summary>
    public Reroll? Undecided { get; set; }

    public sealed record Reroll(string ItemId, int Attribute, string Price);

    public void Add(ItemState item) => Equipment.Add(item.Id, item);

    public void Wear(ItemState item, HeroState hero)
    {
        foreach (ItemState worn in Equipment.Values)
            if (worn.HeroId == hero.Id && worn.Slot == item.Slot) worn.HeroId = null;
        item.HeroId = hero.Id;
    }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        JsonObject told = new()
        {
            ["equipment"] = Wire.List(Equipment.Values, static item => item.Tell()),
            ["materials"] = Wire.List(player.Purse.Materials, static material => new JsonObject { ["id"] = material.Key, ["amount"] = material.Value }),
        };
        if (Undecided is { } reroll && Equipment.GetValueOrDefault(reroll.ItemId)?.Rerolled is { } before) told["reroll"] = new JsonObject
        {
            ["equipment_id"] = reroll.ItemId, ["target_attribute"] = reroll.Attribute, ["price"] = reroll.Price, ["attributes"] = ItemState.Tell(before),
        };
        profile["inventory"] = told;
    }
}

public sealed class ItemState
{
    public required string Id { get; init; }
    public required string EquipmentId { get; init; }
    public string? HeroId { get; set; }
    public string? SetId { get; init; }
    public int Level { get; set; }
    public int Experience { get; set; }
    public List<ItemAttribute> Attributes { get; set; } = [];

    /// <summary>The attributes before the last reroll, which can be taken back until the item changes again.</summary>
    public List<ItemAttribute>? Rerolled { get; set; }

    public EquipmentType Slot => EquipmentDataStorage.Instance.GetById(EquipmentId)?.Type ?? EquipmentType.Unknown;

    public JsonObject Tell()
    {
        JsonObject told = new() { ["id"] = Id, ["reference_id"] = EquipmentId };
        // Only items that a hero wears have this field. The client drops the items of an unknown hero, and it would take null for one.
        if (HeroId is not null) told["unit_id"] = HeroId;
        told["of_set"] = SetId;
        told["level"] = Level;
        told["enhance_xp"] = Experience;
        told["attributes"] = Tell(Attributes);
        return told;
    }

    public static JsonArray Tell(IEnumerable<ItemAttribute> attributes) => Wire.List(attributes.Index(), static pair => new JsonObject
    {
        ["head"] = pair.Item.Kind,
        ["val"] = pair.Item.Value,
        ["ref"] = pair.Item.TemplateId,
        ["ix"] = pair.Index,
        ["enh"] = pair.Item.Enhanced,
    });
}

/// <summary>The template that it was rolled from, what it raises, by how much, and how often it was enhanced.</summary>
public sealed record ItemAttribute(string TemplateId, string Kind, float Value, int Enhanced);

partial class PlayerState { public ItemsState Items => Part<ItemsState>(); }
