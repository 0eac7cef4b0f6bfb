namespace Tyrmoria.Client;

public enum AttributeKind { Main, Secondary, Any }

/// <summary>A number that an item adds to its hero.</summary>
public sealed class EquipmentAttribute
{
    public AttributeType Type { get; private set; }

    /// <summary>A fraction for attributes that are shown in percent.</summary>
    public float Value { get; private set; }

    /// <summary>The number by which the server knows the attribute; 0 is the main one.</summary>
    public int Index { get; private init; }

    /// <summary>The template that it was drawn from.</summary>
    public string? EquipmentAttributeDataId { get; private set; }

    public int UpgradeLevel { get; private set; }
    public AttributeKind Kind => IsMain() ? AttributeKind.Main : AttributeKind.Secondary;

    public bool IsMain() => Index == 0;
    public EquipmentAttribute Copy() => (EquipmentAttribute)MemberwiseClone();

    /// <param name="wasMax">whether the item had its highest level before</param>
    internal void Grow(bool wasMax, (int Level, bool IsMax) to)
    {
        if (EquipmentAttributesDataStorage.Instance.GetById(EquipmentAttributeDataId) is not { } template) return;
        Value = FormulaHelper.CalculateGrownAttribute(template, Type, IsMain(), Value, (UpgradeLevel, wasMax), to);
        UpgradeLevel = to.Level;
    }

    /// <summary>Updates the known attribute with this index from the server's reply, or creates it. Null for an unknown type.</summary>
    internal static EquipmentAttribute? Read(JsonObject json, IEnumerable<EquipmentAttribute> known)
    {
        float value = json.GetFloat("val");
        int index = json.GetInt("ix");
        if (AttributeNames.Parse(json.Get<string>("head")) is not { } type)
        {
            Log.Warning($"Unknown attribute of an item: '{json["head"]}'");
            return null;
        }
        EquipmentAttribute attribute = known.FirstOrDefault(one => one.Index == index) ?? new() { Index = index };
        attribute.Type = type;
        attribute.Value = value;
        attribute.EquipmentAttributeDataId = json.Get<string>("ref");
        attribute.UpgradeLevel = json.GetInt("enh", 0);
        return attribute;
    }
}
