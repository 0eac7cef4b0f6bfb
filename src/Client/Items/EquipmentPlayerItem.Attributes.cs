using System.Globalization;

namespace Tyrmoria.Client;

/// <summary>What the item gives to whoever wears it.</summary>
public sealed partial class EquipmentPlayerItem
{
    /// <summary>What a secondary attribute can be drawn as.</summary>
    static readonly AttributeType[] m_PossibleAttributes =
    [
        AttributeType.Hp, AttributeType.Def, AttributeType.Atk, AttributeType.Fort, AttributeType.Acc, AttributeType.CritChance, AttributeType.CritMult,
    ];

    /// <summary>The main one first.</summary>
    public EquipmentAttribute[] Attributes { get; private set; } = [];

    /// <summary>Those that stay are changed, not replaced: screens hold on to them.</summary>
    public void UpdateAttributesState(JsonObject json)
    {
        EquipmentAttribute[] before = Attributes;
        Attributes = [.. json.NeededList("attributes").Objects().Select(told => EquipmentAttribute.Read(told, before)).OfType<EquipmentAttribute>()
            .DistinctBy(static attribute => attribute.Index).OrderBy(static attribute => attribute.Index)];
        OnItemStateChanged.RaiseSafely(this);
    }

    public float GetAttributeValue(AttributeType type) => GetAttributeValue(type, AttributeKind.Any);

    public float GetAttributeValue(AttributeType type, AttributeKind kind)
    {
        if (kind != AttributeKind.Any) return GetEquipmentAttribute(type, kind)?.Value ?? 0;
        float sum = 0;
        foreach (EquipmentAttribute attribute in Attributes)
            if (attribute.Type == type) sum += attribute.Value;
        return sum;
    }

    public string GetAttributeValueString(AttributeType type, AttributeKind kind) =>
        GetAttributeValue(type, kind).ToString(UIHelper.GetAttributeFormatString(type), CultureInfo.InvariantCulture);

    public EquipmentAttribute? GetEquipmentAttribute(AttributeType type, AttributeKind kind) =>
        Array.Find(Attributes, attribute => attribute.Type == type && attribute.Kind == kind);

    /// <summary>The main attribute keeps its type; a secondary one never becomes what another one is.</summary>
    public List<AttributeType>? GetPossibleAttributeTypesAfterReroll(int index)
    {
        if (Array.Find(Attributes, attribute => attribute.Index == index) is not { } drawn) return null;
        if (drawn.IsMain()) return [drawn.Type];
        return [.. m_PossibleAttributes.Where(type => !Array.Exists(Attributes, other => other != drawn && !other.IsMain() && other.Type == type))];
    }
}
