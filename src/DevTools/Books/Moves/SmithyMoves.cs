namespace Tyrmoria.DevTools;

/// <summary>Items are enhanced with dust and other items, and their attributes are rerolled.</summary>
sealed class SmithyMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public bool Enhance(Random dice)
    {
        List<EquipmentPlayerItem> items = Player.Inventory.GetEquipmentItems(sort: false, includeEquipped: true);
        if (items.Count == 0 || items[dice.Next(items.Count)] is not { } item || !item.CanEnhance()) return false;
        Dictionary<IInventoryItem, int> chosen = [];
        if (items.Where(one => one != item && !one.IsEquipped()).ToArray() is { Length: > 3 } spare) chosen[spare[dice.Next(spare.Length)]] = 1;
        foreach (MaterialPlayerItem dust in Player.Inventory.GetMaterialsSubset([MaterialType.Dust], null).OfType<MaterialPlayerItem>())
            if (dust.GetEnhanceExpValue() > 0) chosen[dust] = dice.Next(1, Math.Min(dust.Amount, 20) + 1);
        return chosen.Count > 0 && Player.EnoughGold(Smithy.GetEnhancePrice(chosen)) && Smithy.TryEnhance(item, chosen);
    }

    [Often(5)]
    public bool Reroll(Random dice)
    {
        EquipmentPlayerItem[] items =
            [.. Player.Inventory.GetEquipmentItems(sort: false, includeEquipped: true).Where(static item => item.CanReroll() && item.Attributes.Length > 0)];
        EquipmentRerollData[] options =
            [.. EquipmentRerollConfig.Instance.m_EquipmentRerollDatas.Where(static option => Player.EnoughGold(option.m_PriceGold) &&
                Player.EnoughGems(option.m_PriceCrystals) && Player.Inventory.GetMaterialsAmount(option.m_RerollMaterialId) >= option.m_PriceMaterial)];
        if (items.Length == 0 || options.Length == 0) return false;
        EquipmentPlayerItem item = items[dice.Next(items.Length)];
        bool isWorse = dice.Next(2) == 0;
        bool isPaid = false;
        // Nothing else can be pressed until the player has decided.
        Session.Current.Wait(done =>
        {
            isPaid = Smithy.TryReroll(item, dice.Next(item.Attributes.Length), options[dice.Next(options.Length)], reroll =>
            {
                if (isWorse)
                {
                    reroll.TakeBack(done);
                    return;
                }
                reroll.Keep();
                done();
            });
            if (!isPaid) done();
        });
        return isPaid;
    }
}
