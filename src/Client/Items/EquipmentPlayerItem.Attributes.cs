/*
 * Holds the item's attributes and answers what they add for a type and kind. UpdateAttributesState
 * rebuilds the array from the server's JSON, with each index once and in ascending order; the
 * other methods here only read it.
 */
namespace Tyrmoria.Client;

/// <summary>What the item gives its wearer.</summary>
public sealed partial class EquipmentPlayerItem
{
    /// <summary>The main attribute comes first.</summary>
    public EquipmentAttribute[] Attributes { get; private set; } = [];

    /// <summary>Attributes that stay are changed, not replaced, because screens hold references to them.</summary>
    public void UpdateAttributesState(JsonObject json)
    {
        EquipmentAttribute[] before = Attributes;
        // Read reuses the old object with the same index. If the item had 0 and 1 and the reply
        // tells 2 and 0, the result is the old 0 and a new 2, and 1 is gone. OfType drops the
        // nulls that Read returns for unknown types.
        Attributes = [.. json.NeededList("attributes").Objects().Select(told => EquipmentAttribute.Read(told, before)).OfType<EquipmentAttribute>()
            .DistinctBy(static attribute => attribute.Index).OrderBy(static attribute => attribute.Index)];
        OnItemStateChanged.RaiseSafely(this);
    }

    public float GetAttributeValue(AttributeType type) => GetAttributeValue(type, AttributeKind.Any);

    public float GetAttributeValue(AttributeType type, AttributeKind kind)
    {
        // A given kind yields only the first match, while Any adds up all of that type: a main 5
        // and a secondary 3 give 8 for Any and 5 for Main.
        if (kind != AttributeKind.Any) return GetEquipmentAttribute(type, kind)?.Value ?? 0;
        float sum = 0;
        foreach (EquipmentAttribute attribute in Attributes)
            if (attribute.Type == type) sum += attribute.Value;
        return sum;
    }

    public string GetAttributeValueString(AttributeType type, AttributeKind kind) =>
        GetAttributeValue(type, kind).ToString(UIHelper.GetAttributeFormatString(type), Localization.Habits);

    /// <summary>
    /// Any finds nothing here, because an attribute's own kind is either Main or Secondary.
    /// </summary>
    public EquipmentAttribute? GetEquipmentAttribute(AttributeType type, AttributeKind kind) =>
        Array.Find(Attributes, attribute => attribute.Type == type && attribute.Kind == kind);

    /// <summary>Null for an attribute that the item doesn't have.</summary>
    public AttributeType[]? GetPossibleAttributeTypesAfterReroll(int index) => index < 0 || index >= Attributes.Length ? null
        : FormulaHelper.CalculateRerollTypes([.. Attributes.Select(static attribute => attribute.Type)], index);
}
