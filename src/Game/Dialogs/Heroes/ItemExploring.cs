namespace Tyrmoria.Game;

/// <summary>
/// Between a hero's page and the dialog that tells of an item and compares it with the worn one. That dialog opens with a
/// <see cref="Choice"/>, and what the player decides there comes back as one of the events.
/// </summary>
public static class ItemExploring
{
    public const string Screen = "EquipmentExplore", Smithy = "EquipmentEnhance";

    public static event Action<EquipmentPlayerItem>? OnEquip, OnUnequip, OnEnhance;

    /// <param name="Found">none: the worn one is told of alone</param>
    /// <param name="Hero">who is dressed: how much of a set an item makes depends on what else he wears</param>
    public sealed record Choice(UnitInfo? Hero, EquipmentPlayerItem? Worn, EquipmentPlayerItem? Found);

    public static void Tell(EquipmentPlayerItem worn) => Open(new(null, worn, null));
    public static void Compare(UnitInfo hero, EquipmentPlayerItem found) => Open(new(hero, hero.GetEquippedItem(found.m_Data!.Type), found));

    static void Open(Choice choice)
    {
        if (Navigator.Current.CanOpen(Screen)) Navigator.Current.Open(Screen, choice);
        // Without a dialog to think it over, a press puts it on.
        else if (choice.Found is { } found) Equip(found);
    }

    public static void Equip(EquipmentPlayerItem item) => OnEquip?.Invoke(item);
    public static void Unequip(EquipmentPlayerItem item) => OnUnequip?.Invoke(item);
    public static void Enhance(EquipmentPlayerItem item) => OnEnhance?.Invoke(item);
}
