using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The range that an item's attribute values are drawn from, and how they grow.</summary>
public sealed class EquipmentAttributeData : IDataStorageObject
{
    static readonly (AttributeType Type, string Key)[] s_Keys =
    [
        (AttributeType.Atk, "atk"), (AttributeType.Def, "def"), (AttributeType.Hp, "hp"), (AttributeType.Acc, "acc"),
        (AttributeType.Fort, "fort"), (AttributeType.CritChance, "crit"), (AttributeType.CritMult, "xcrit")
    ];

    public string Id { get; private set; } = null!;
    public OrderedDictionary<AttributeType, float> MinimumAttributes { get; } = new(s_Keys.Length);
    public OrderedDictionary<AttributeType, float> MaximumAttributes { get; } = new(s_Keys.Length);

    /// <summary>The factor by which an attribute grows with each upgrade level.</summary>
    public float Progression { get; private set; }

    /// <summary>Replaces <see cref="Progression"/> for one step when the item is at its highest level.</summary>
    public float TailProgression { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        foreach ((AttributeType type, string key) in s_Keys)
        {
            MinimumAttributes.Add(type, json.GetFloat(key + "_min"));
            MaximumAttributes.Add(type, json.GetFloat(key + "_max"));
        }
        Progression = json.GetFloat("progression");
        TailProgression = json.GetFloat("tail_progression");
        return true;
    }

    /// <summary>The attributes that the template can give. A new item gets one of them.</summary>
    public IEnumerable<AttributeType> GetAttributes() => MaximumAttributes.Where(static pair => pair.Value > 0).Select(static pair => pair.Key);

    public float GetAverageAttributeValue(AttributeType type) =>
        (MinimumAttributes.GetValueOrDefault(type) + MaximumAttributes.GetValueOrDefault(type)) * 0.5f;
}

public sealed class EquipmentAttributesDataStorage()
    : BaseDataStorage<EquipmentAttributeData, EquipmentAttributesDataStorage>("equipment_attributes")
{
    /// <summary>Items are read before their templates, so this is the first moment to say that one is missing.</summary>
    protected override void DataStorageInited()
    {
        foreach (EquipmentData item in EquipmentDataStorage.Instance.Records)
            foreach (string template in item.m_EquipmentAttributesTemplates)
                if (!HasData(template)) Log.Warning($"Balance 'equipments', record '{item.Id}': no attribute template '{template}'");
    }
}
