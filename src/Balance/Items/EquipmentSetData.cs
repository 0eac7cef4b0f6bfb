using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What a hero gains by wearing enough items of one set.</summary>
public sealed class EquipmentSetData : IDataStorageObject
{
    static readonly (AttributeType Type, string Key)[] s_Keys =
    [
        (AttributeType.Hp, "hp_bonus_perc"), (AttributeType.Atk, "atk_bonus_perc"), (AttributeType.Def, "def_bonus_perc"),
        (AttributeType.Acc, "acc_bonus_perc"), (AttributeType.Fort, "fort_bonus_perc"), (AttributeType.CritChance, "crit_bonus_perc"),
        (AttributeType.CritMult, "xcrit_bonus_perc")
    ];

    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public AbilityInfo? BonusAbility { get; private set; }
    public int RequiredItems { get; private set; }

    /// <summary>Contains only the attributes that the set raises.</summary>
    public OrderedDictionary<AttributeType, float> Attributes { get; } = [];

    public string? m_Icon { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        if (AbilitiesDataStorage.Instance.GetById(json.TextOrNone("ability_id")) is { } ability) BonusAbility = new AbilityInfo(ability);
        RequiredItems = json.GetInt("items_amount");
        foreach ((AttributeType type, string key) in s_Keys)
            if (json.GetFloat(key) is > 0 and var bonus) Attributes.Add(type, bonus);
        m_Icon = json.TextOrNone("icon");
        return true;
    }

    public float GetAttributeValue(AttributeType type) => Attributes.GetValueOrDefault(type);
    public string GetIconPath() => "Art/icon/EquipmentSets/" + m_Icon;
}

public sealed class EquipmentSetsDataStorage() : BaseDataStorage<EquipmentSetData, EquipmentSetsDataStorage>("equipments_set")
{
    /// <param name="setsOfItems">the set id of each item that a hero wears; null for an item that belongs to no set</param>
    /// <returns>the complete sets; a set that is worn twice is in the list twice</returns>
    public List<EquipmentSetData> FindComplete(IEnumerable<string?> setsOfItems)
    {
        List<EquipmentSetData> complete = [];
        foreach (IGrouping<string?, string?> parts in setsOfItems.GroupBy(static id => id))
            if (GetById(parts.Key) is { RequiredItems: > 0 } set) complete.AddRange(Enumerable.Repeat(set, parts.Count() / set.RequiredItems));
        return complete;
    }
}
