namespace Tyrmoria.Client;

/// <summary>An item with an attribute that was drawn anew. The player decides whether the new attribute stays; the price isn't given back.</summary>
/// <param name="before">the item as it was</param>
/// <param name="attribute">its index in the item's list</param>
public sealed class Reroll(EquipmentPlayerItem before, EquipmentPlayerItem item, int attribute, string priceKind)
{
    /// <summary>Raised when the player has decided between the old and the new attribute.</summary>
    public static event Action<Reroll>? OnDecided;

    public EquipmentPlayerItem Before => before;
    public EquipmentPlayerItem Item => item;
    public string PriceKind => priceKind;

    /// <summary>What the attribute was.</summary>
    public AttributeType? OldType { get; } = before.Attributes.ElementAtOrDefault(attribute)?.Type;

    /// <summary>What the attribute became, even if the player has taken it back.</summary>
    public AttributeType? NewType { get; } = item.Attributes.ElementAtOrDefault(attribute)?.Type;

    /// <summary>Null until the player has decided.</summary>
    public bool? IsKept { get; private set; }

    /// <summary>
    /// Tells the server, which would otherwise ask again at the next start. Its refusal is ignored: then it doesn't remember the reroll anyway.
    /// </summary>
    public void Keep()
    {
        if (IsKept is null) GameRequest.KeepRerolledAttribute(item.m_Id!, static error => error is ServerError);
        Decide(isKept: true);
    }

    public void TakeBack(Action? done = null) => GameRequest.RerollEquipmentAttributeBack(item.m_Id!, reply =>
    {
        item.UpdateAttributesState(reply);
        Decide(isKept: false);
        done?.Invoke();
    });

    void Decide(bool isKept)
    {
        if (IsKept is not null) return;
        IsKept = isKept;
        PlayerProfile.Instance.Inventory.Undecided = null;
        OnDecided.RaiseSafely(this);
    }
}
