namespace Tyrmoria.Client;

/// <summary>Puts equipment on the player's heroes. It takes effect at once, and the server is told.</summary>
public static class HeroOutfit
{
    /// <summary>A smaller gain can't be seen in the hero's power.</summary>
    const float LeastGain = 1;

    /// <summary>A share of the squad's power. If one hero gains less than that, it turns no defeat into a victory.</summary>
    const float Noticeable = 0.005f;

    /// <summary>Raised when a hero has put something on, for quests that count full sets.</summary>
    public static event Action<UnitInfo>? OnHeroEquipped;

    /// <summary>If another hero wears the item, it is taken from that hero, who gets the replaced item instead.</summary>
    public static void Equip(UnitInfo hero, EquipmentPlayerItem item)
    {
        PlayerProfile player = PlayerProfile.Instance;
        UnitInfo? other = player.GetHero(item.HeroOwner);
        if (other == hero) return;
        if (other is null) player.Inventory.RemoveFromInventory(item);
        else other.UnequipItem(item.m_Data!.Type);

        EquipmentPlayerItem? before = hero.EquipItem(item);
        if (other is not null && before is not null)
        {
            other.EquipItem(before);
            GameRequest.EquipSwap(other.m_DbId!, item.m_Id!, hero.m_DbId!, before.m_Id!);
        }
        else
        {
            player.Inventory.AddToInventory(before, isNew: false);
            GameRequest.EquipUnit(hero.m_DbId!, item.m_Id!);
        }
        item.IsMeantForWearer = !IsFighter(hero);
        before?.IsMeantForWearer = false;
        OnHeroEquipped.RaiseSafely(hero);
    }

    /// <summary>The item in the bags that makes the hero strongest in this slot, and by how much. Null when what he wears there is as good.</summary>
    public static (EquipmentPlayerItem Item, float Gain)? FindBetter(UnitInfo hero, EquipmentType slot) =>
        FindBest(hero, slot, PlayerProfile.Instance.Inventory.GetEquipment(slot));

    /// <summary>
    /// Like <see cref="FindBetter"/>, but among the items of heroes who don't fight, and only for a hero who does. Items that the player has just given them
    /// stay with them.
    /// </summary>
    public static (EquipmentPlayerItem Item, float Gain)? FindAtRest(UnitInfo hero, EquipmentType slot) => FindBest(hero, slot, WornAtRest(hero, slot));

    static IEnumerable<EquipmentPlayerItem> WornAtRest(UnitInfo hero, EquipmentType slot) => !IsFighter(hero) ? []
        : PlayerProfile.Instance.PlayerHeroes.Values.Where(static other => !IsFighter(other)).Select(other => other.GetEquippedItem(slot))
            .OfType<EquipmentPlayerItem>().Where(static item => !item.IsMeantForWearer);

    static bool IsFighter(UnitInfo hero) => PlayerProfile.Instance.IsHeroInAnyArmy(hero);

    /// <summary>
    /// Finds free items that make the hero stronger, and how much power he gains. An item may complete a set, and then another item may be best in a slot that
    /// was searched before. So the slots are searched in turn until none finds a better item. A set that needs several new items at once may be missed.
    /// </summary>
    /// <param name="taken">items that are meant for other heroes already</param>
    public static (EquipmentPlayerItem[] Items, float Gain) FindOutfit(UnitInfo hero, IReadOnlyCollection<EquipmentPlayerItem>? taken = null)
    {
        EquipmentPlayerItem[][] free =
            [.. Enumerable.Range(0, (int)EquipmentType.Count).Select(slot => FreeFor(hero, (EquipmentType)slot).Except(taken ?? []).ToArray())];
        UnitInfo dressed = hero;
        for (int slot = 0, content = 0; content < free.Length; slot = (slot + 1) % free.Length)
        {
            (EquipmentPlayerItem Item, float Gain)? better = FindBest(dressed, (EquipmentType)slot, free[slot]);
            content = better is null ? content + 1 : 0;
            if (better is not null) dressed = dressed.With(better.Value.Item);
        }
        return ([.. dressed.m_Equipment.Values.Where(item => hero.GetEquippedItem(item.m_Data!.Type) != item)], dressed.GetPower() - hero.GetPower());
    }

    /// <summary>The hero puts on what <see cref="FindOutfit"/> finds.</summary>
    /// <param name="givers">heroes at rest who have worn some of the items</param>
    public static EquipmentPlayerItem[] WearBest(UnitInfo hero, out UnitInfo[] givers)
    {
        EquipmentPlayerItem[] items = FindOutfit(hero).Items;
        givers = GiversOf(items);
        foreach (EquipmentPlayerItem item in items) Equip(hero, item);
        return items;
    }

    public static UnitInfo[] GiversOf(EquipmentPlayerItem[] items) =>
        [.. items.Select(static item => PlayerProfile.Instance.GetHero(item.HeroOwner)).OfType<UnitInfo>().Distinct()];

    /// <summary>
    /// The heroes who would become noticeably stronger with items that no other hero needs, the largest gain first. Each item counts for one hero only.
    /// </summary>
    /// <param name="outfits">
    /// the result of <see cref="FindOutfit"/> for each hero; a search takes some milliseconds, so a running scene does only one in each frame
    /// </param>
    public static IEnumerable<UnitInfo> FindWorthDressing(
        IReadOnlyCollection<UnitInfo> squad, IEnumerable<(EquipmentPlayerItem[] Items, float Gain)>? outfits = null)
    {
        float least = Noticeable * squad.Sum(static hero => hero.GetPower());
        HashSet<EquipmentPlayerItem> taken = [];
        foreach ((UnitInfo hero, (EquipmentPlayerItem[] Items, float Gain) best) in
            squad.Zip(outfits ?? squad.Select(static hero => FindOutfit(hero))).OrderByDescending(static one => one.Second.Gain))
        {
            (EquipmentPlayerItem[] items, float gain) = best.Items.Any(taken.Contains) ? FindOutfit(hero, taken) : best;
            if (items.Length == 0 || gain < least) continue;
            taken.UnionWith(items);
            yield return hero;
        }
    }

    /// <summary>Of two equally good items the later one is taken. So the hero's own item comes last, and the items of other heroes come first.</summary>
    static EquipmentPlayerItem[] FreeFor(UnitInfo hero, EquipmentType slot)
    {
        IEnumerable<EquipmentPlayerItem> free = [.. WornAtRest(hero, slot), .. PlayerProfile.Instance.Inventory.GetEquipment(slot)];
        return hero.GetEquippedItem(slot) is { } worn ? [.. free, worn] : [.. free];
    }

    static (EquipmentPlayerItem Item, float Gain)? FindBest(UnitInfo hero, EquipmentType slot, IEnumerable<EquipmentPlayerItem> items)
    {
        // A free slot takes any item: anything is better than nothing.
        float power = hero.GetPower(), least = hero.GetEquippedItem(slot) is null ? 0 : LeastGain;
        (EquipmentPlayerItem Item, float Gain)? best = null;
        foreach (EquipmentPlayerItem item in items)
            if (hero.GetPowerWith(item) - power is var gain && gain >= (best?.Gain ?? least)) best = (item, gain);
        return best;
    }

    /// <summary>True if a hero of the squad would gain more by this item than by any other one in the bags for the same slot.</summary>
    public static bool IsWanted(EquipmentPlayerItem item) =>
        PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).Exists(hero => FindBetter(hero, item.m_Data!.Type)?.Item == item);

    /// <summary>The hero whose power shows what an item is worth: its wearer, or else the hero of the squad who would gain most by it.</summary>
    /// <param name="forms">the item as it is and as it may become; the best of them counts</param>
    public static UnitInfo? FindJudge(params EquipmentPlayerItem[] forms) => PlayerProfile.Instance.GetHero(forms[0].HeroOwner)
        ?? PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).MaxBy(hero => forms.Max(hero.GetPowerWith) - hero.GetPower());

    public static void Unequip(UnitInfo hero, EquipmentType slot)
    {
        if (hero.UnequipItem(slot) is not { } item) return;
        PlayerProfile.Instance.Inventory.AddToInventory(item, isNew: false);
        GameRequest.UnequipUnit(item.m_Id!);
    }
}
