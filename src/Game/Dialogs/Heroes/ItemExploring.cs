namespace Tyrmoria.Game;

/// <summary>
/// Between a hero's page and the dialog that tells of an item and compares it with the worn one. That dialog opens with both as a
/// pair, and what the player decides there comes back as one of the events.
/// </summary>
public static class ItemExploring
{
    public const string Screen = "EquipmentExplore", Smithy = "EquipmentEnhance";

    public static event Action<EquipmentPlayerItem>? OnEquip, OnUnequip, OnEnhance;

    /// <param name="found">none: the worn one is told of alone</param>
    public static void Open(EquipmentPlayerItem? worn, EquipmentPlayerItem? found)
    {
        if (Navigator.Current.CanOpen(Screen)) Navigator.Current.Open(Screen, (worn, found));
        // Without a dialog to think it over, a press puts it on.
        else if (found is not null) Equip(found);
    }

    public static void Equip(EquipmentPlayerItem item) => OnEquip?.Invoke(item);
    public static void Unequip(EquipmentPlayerItem item) => OnUnequip?.Invoke(item);
    public static void Enhance(EquipmentPlayerItem item) => OnEnhance?.Invoke(item);
}
