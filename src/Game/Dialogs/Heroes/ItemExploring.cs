namespace Tyrmoria.Game;

/// <summary>
/// Connects a hero's page with the dialog that shows an item and compares it with the worn one. That
/// dialog opens with a <see cref="Choice"/>, and the player's decision comes back as one of the events.
/// </summary>
public static class ItemExploring
{
    public const string Screen = "EquipmentExplore", Smithy = "EquipmentEnhance";

    public static event Action<EquipmentPlayerItem>? OnEquip, OnUnequip, OnEnhance;

    /// <param name="Found">null to show only the worn item</param>
    /// <param name="Hero">the hero who could wear the found item: the rest of his items decides how much of a set it completes</param>
    public sealed record Choice(UnitInfo? Hero, EquipmentPlayerItem? Worn, EquipmentPlayerItem? Found);

    public static void Tell(EquipmentPlayerItem worn) => Open(new(null, worn, null));
    public static void Compare(UnitInfo hero, EquipmentPlayerItem found) => Open(new(hero, hero.GetEquippedItem(found.m_Data!.Type), found));

    static void Open(Choice choice)
    {
        if (Navigator.Current.CanOpen(Screen)) Navigator.Current.Open(Screen, choice);
        // If that dialog isn't available, the item is put on at once.
        else if (choice.Found is { } found) Equip(found);
    }

    public static void Equip(EquipmentPlayerItem item) => OnEquip?.Invoke(item);
    public static void Unequip(EquipmentPlayerItem item) => OnUnequip?.Invoke(item);
    public static void Enhance(EquipmentPlayerItem item) => OnEnhance?.Invoke(item);
}
