namespace Tyrmoria.DevTools;

/// <summary>Heroes learn, and exchange what they wear.</summary>
sealed class HeroMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    [Often(20)]
    public bool RaiseHero(Random dice)
    {
        UnitInfo hero = Any(dice);
        int levels = 0;
        for (int most = dice.Next(1, 4); levels < most && HeroTraining.TryRaise(hero); levels++) { }
        HeroTraining.Tell(hero, levels);
        return levels > 0;
    }

    [Often(20)]
    public bool Equip(Random dice)
    {
        UnitInfo hero = Any(dice);
        List<EquipmentPlayerItem> items = Player.Inventory.GetEquipmentForUnit((EquipmentType)dice.Next((int)EquipmentType.Count), hero);
        if (items.Count == 0) return false;
        HeroOutfit.Equip(hero, items[dice.Next(items.Count)]);
        return true;
    }

    [Often(5)]
    public bool Undress(Random dice)
    {
        UnitInfo hero = Any(dice);
        EquipmentType slot = (EquipmentType)dice.Next((int)EquipmentType.Count);
        if (hero.GetEquippedItem(slot) is null) return false;
        HeroOutfit.Unequip(hero, slot);
        return true;
    }

    [Often(2)]
    public bool MakeRoom(Random dice)
    {
        bool withGold = dice.Next(2) == 0;
        if (withGold ? !Player.EnoughGold(HeroPlaces.PriceInGold) : !Player.EnoughGems(HeroPlaces.PriceInCrystals)) return false;
        return HeroPlaces.TryBuy(withGold);
    }

    public override IEnumerable<string> Tell()
    {
        foreach (UnitInfo hero in Player.PlayerHeroes.Values.OrderByDescending(static hero => hero.GetPower()).Take(10))
            yield return $"{hero.GetName(),-12} level {hero.Level,2}, rank {hero.Rank}, "
                + $"power {UIHelper.FormatLongNumber((long)hero.GetPower()),6}, wears {hero.m_Equipment.Count}";
        yield return $"{Player.Inventory.GetEquipmentItems(false, false).Count} more items";
        yield return string.Join(", ",
            Player.Inventory.GetMaterials().OfType<MaterialPlayerItem>().Take(12).Select(static stack => $"{stack.GetName()} {stack.Amount}"));
    }

    static UnitInfo Any(Random dice) => Player.PlayerHeroes.Values.ElementAt(dice.Next(Player.PlayerHeroes.Count));
}
