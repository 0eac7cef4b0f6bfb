namespace Tyrmoria.Client;

/// <summary>Sells things. The gold is booked at once, and the server is told.</summary>
public static class Sales
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public static bool TrySell(EquipmentPlayerItem item)
    {
        // Another sale may have taken the item already.
        if (!item.CanSell() || item.IsEquipped() || Player.Inventory.GetEquipmentItem(item.m_Id) != item) return false;
        GameRequest.SellEquipment(item.m_Id!);
        Player.Inventory.RemoveFromInventory(item);
        Earn(item.m_Data!.SellPrice);
        return true;
    }

    /// <summary>How many whole batches the player can sell.</summary>
    public static int Batches(MaterialPlayerItem stack) => stack.m_Data.CanSell() ? stack.Amount / stack.m_Data.SellAmount : 0;

    public static bool TrySell(MaterialPlayerItem stack, int batches)
    {
        if (batches < 1 || batches > Batches(stack)) return false;
        int units = batches * stack.m_Data.SellAmount;
        GameRequest.SellMaterial(stack.m_Data.Id, units);
        Player.Inventory.RemoveMaterial(stack.m_Data.Id, units);
        Earn(stack.m_Data.GetSellValue(batches));
        return true;
    }

    static void Earn(int gold)
    {
        Player.AddGold(gold);
        Navigator.Current.AddGoldAnimated(gold);
    }
}
