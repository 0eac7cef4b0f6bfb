namespace Tyrmoria.Client;

/// <summary>The market buys all ore that has a price, at once.</summary>
public static class OreSale
{
    static Inventory Inventory => PlayerProfile.Instance.Inventory;

    static IEnumerable<MaterialData> Wanted => MaterialsDataStorage.Instance.OreForSale.Where(static ore => Inventory.GetMaterialsAmount(ore.Id) > 0);

    public static int Total => (int)Math.Min(Wanted.Sum(static ore => (long)ore.GetSellValue(Inventory.GetMaterialsAmount(ore.Id))), int.MaxValue);

    public static bool TrySell()
    {
        int total = Total;
        if (total <= 0) return false;
        foreach (MaterialData ore in Wanted.ToArray()) Inventory.RemoveMaterialById(ore.Id);
        PlayerProfile.Instance.AddGold(total);
        Navigator.Current.AddGoldAnimated(total);
        GameRequest.MarketSellOre();
        return true;
    }
}
