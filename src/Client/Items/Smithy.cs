namespace Tyrmoria.Client;

/// <summary>Improves items. The price is taken at once; the server's reply says what the item has become.</summary>
public static class Smithy
{
    /// <summary>Raised with the item as it was before, and as it is now.</summary>
    public static event Action<(EquipmentPlayerItem Before, EquipmentPlayerItem Item)>? OnEnhanced;

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>The experience that these items and materials give to the one that is enhanced.</summary>
    public static long GetExp(IEnumerable<KeyValuePair<IInventoryItem, int>> resources) =>
        resources.Sum(static resource => (long)resource.Key.GetEnhanceExpValue() * resource.Value);

    public static int GetEnhancePrice(IEnumerable<KeyValuePair<IInventoryItem, int>> resources) =>
        FormulaHelper.CalculateEnhancePrice(GetExp(resources), GameData.Instance.Global);

    /// <summary>How much of this dust the running event needs for one dish.</summary>
    public static int KeptForPot(string dust) =>
        Navigator.Current.CanOpen("Events") && EventsManager.Instance.GetActiveEvent() is AlchemyEventInfo pot ? pot.AmountOfDish(dust) : 0;

    /// <summary>A player without enough gold is led to where there is more.</summary>
    /// <param name="done">called with the item as it was before</param>
    public static bool TryEnhance(EquipmentPlayerItem item, IReadOnlyDictionary<IInventoryItem, int> resources, Action<EquipmentPlayerItem>? done = null)
    {
        if (resources.Count == 0 || !item.CanEnhance()
            || resources.Keys.Append(item).Any(static one => one is EquipmentPlayerItem { IsAtSmithy: true })) return false;
        if (!Player.TrySpendGold(GetEnhancePrice(resources), redirectToShopOnFail: true)) return false;
        List<EquipmentPlayerItem> fed = [.. resources.Keys.OfType<EquipmentPlayerItem>()];
        List<(string, int)> dust =
            [.. resources.Where(static pair => pair.Key is MaterialPlayerItem).Select(static pair => (((MaterialPlayerItem)pair.Key).m_Data.Id, pair.Value))];
        foreach (EquipmentPlayerItem one in fed) Player.Inventory.RemoveFromInventory(one);
        foreach ((string id, int amount) in dust) Player.Inventory.RemoveMaterial(id, amount);

        item.IsAtSmithy = true;
        GameRequest.SmithyEnhance(item.m_Id!, fed.Select(static one => one.m_Id!), dust, reply =>
        {
            EquipmentPlayerItem before = new(item);
            item.IsAtSmithy = false;
            item.UpdateEquipmentLevelState(reply);
            foreach (EquipmentPlayerItem _ in fed) QuestsManager.Instance.Count(Deed.ItemFed);
            for (int level = before.Level + 1; level <= item.Level; level++) QuestsManager.Instance.Count(Deed.ItemLevelUp(level));
            OnEnhanced.RaiseSafely((before, item));
            done?.Invoke(before);
        });
        return true;
    }

    /// <param name="attribute">its index in the item's list</param>
    /// <param name="done">called with the reroll, so that the player can decide whether the new attribute stays</param>
    public static bool TryReroll(EquipmentPlayerItem item, int attribute, EquipmentRerollData option, Action<Reroll> done)
    {
        if (!item.CanReroll() || !TryPay(option)) return false;
        GameRequest.RerollEquipmentAttribute(item.m_Id!, option.PriceKind, attribute, reply =>
        {
            EquipmentPlayerItem before = new(item);
            item.UpdateAttributesState(reply);
            QuestsManager.Instance.Count(Deed.AttributeRerolled);
            done(Player.Inventory.Undecided = new(before, item, attribute, option.PriceKind));
        });
        return true;
    }

    static bool TryPay(EquipmentRerollData option)
    {
        (MaterialData? money, int price) = option.Price;
        if (money?.Receipt == Receipt.Gold) return Player.TrySpendGold(price, redirectToShopOnFail: true);
        if (money?.Receipt == Receipt.Crystals) return Player.TrySpendGems(price, redirectToShopOnFail: true);
        if (Player.Inventory.GetMaterialsAmount(money?.Id) < price)
        {
            Navigator.Current.Toast(MissingMaterial.Words(money?.Id));
            return false;
        }
        Player.Inventory.RemoveMaterial(money?.Id, price);
        return true;
    }
}
