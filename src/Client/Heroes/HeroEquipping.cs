namespace Tyrmoria.Client;

/// <summary>Items go between the inventory and the heroes, and the server hears of it.</summary>
public static class HeroEquipping
{
    /// <summary>A hero has put something on, for quests that count full sets.</summary>
    public static event Action<UnitInfo>? OnHeroEquipped;

    static Inventory Inventory => PlayerProfile.Instance.Inventory;

    /// <summary>An item that another hero wears is exchanged for what this one wore.</summary>
    public static void Equip(UnitInfo hero, EquipmentPlayerItem item)
    {
        if (item.HeroOwner == hero.m_DbId) return;
        UnitInfo? other = PlayerProfile.Instance.GetHero(item.HeroOwner);
        other?.UnequipItem(item.m_Data!.Type);
        Inventory.RemoveFromInventory(item);
        EquipmentPlayerItem? before = hero.EquipItem(item);
        if (other is not null && before is not null)
        {
            other.EquipItem(before);
            GameRequest.EquipSwap(other.m_DbId!, item.m_Id!, hero.m_DbId!, before.m_Id!);
        }
        else
        {
            Inventory.AddToInventory(before, isNew: false);
            GameRequest.EquipUnit(hero.m_DbId!, item.m_Id!);
        }
        OnHeroEquipped.RaiseSafely(hero);
    }

    public static void Unequip(UnitInfo hero, EquipmentType type)
    {
        if (hero.UnequipItem(type) is not { } item) return;
        Inventory.AddToInventory(item, isNew: false);
        GameRequest.UnequipUnit(item.m_Id!);
    }
}
