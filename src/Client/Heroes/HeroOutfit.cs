namespace Tyrmoria.Client;

/// <summary>The player dresses his heroes. It holds at once, and the server is told.</summary>
public static class HeroOutfit
{
    /// <summary>Less can't be read from the hero's power.</summary>
    const float LeastGain = 1;

    /// <summary>Of the squad's power. Less than that on one of them turns no defeat.</summary>
    const float Noticeable = 0.005f;

    /// <summary>A hero has put something on, for quests that count full sets.</summary>
    public static event Action<UnitInfo>? OnHeroEquipped;

    /// <summary>An item that another hero wears is taken from him; he gets what it replaces.</summary>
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

    /// <summary>The item in the bags that makes the hero strongest at this place, and by how much. None when what he wears there is as good.</summary>
    public static (EquipmentPlayerItem Item, float Gain)? FindBetter(UnitInfo hero, EquipmentType slot) =>
        FindBest(hero, slot, PlayerProfile.Instance.Inventory.GetEquipment(slot));

    /// <summary>The same among what heroes wear who don't fight; only for one who does. What the player has just given them stays theirs.</summary>
    public static (EquipmentPlayerItem Item, float Gain)? FindAtRest(UnitInfo hero, EquipmentType slot) => FindBest(hero, slot, WornAtRest(hero, slot));

    static IEnumerable<EquipmentPlayerItem> WornAtRest(UnitInfo hero, EquipmentType slot) => !IsFighter(hero) ? []
        : PlayerProfile.Instance.PlayerHeroes.Values.Where(static other => !IsFighter(other)).Select(other => other.GetEquippedItem(slot))
            .OfType<EquipmentPlayerItem>().Where(static item => !item.IsMeantForWearer);

    static bool IsFighter(UnitInfo hero) => PlayerProfile.Instance.IsHeroInAnyArmy(hero);

    /// <summary>
    /// What the hero should put on so that nothing free, at no place, would help him any more, and how much stronger he is then. One item may complete a
    /// set, and another place wants something else for it: all are asked until none has a wish.
    /// </summary>
    /// <param name="taken">meant for others already</param>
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

    /// <summary>He puts on what <see cref="FindOutfit"/> finds.</summary>
    /// <param name="givers">heroes at rest who have worn some of it</param>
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
    /// The heroes whom better items that nobody needs would make noticeably stronger, the largest gain first. An item counts for one hero only.
    /// </summary>
    /// <param name="outfits">what was found for each hero; a search takes some milliseconds, so a running scene has one in a frame</param>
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

    /// <summary>Of two that are as good the later one is taken: nobody is undressed in vain.</summary>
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

    /// <summary>Nothing in the bags would help that place of somebody in the squad more.</summary>
    public static bool IsWanted(EquipmentPlayerItem item) =>
        PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).Exists(hero => FindBetter(hero, item.m_Data!.Type)?.Item == item);

    /// <summary>Whose power tells what an item is worth: its wearer's, or else that of whoever in the squad would gain most by it.</summary>
    /// <param name="forms">what it is and what it may become; the best of them counts</param>
    public static UnitInfo? FindJudge(params EquipmentPlayerItem[] forms) => PlayerProfile.Instance.GetHero(forms[0].HeroOwner)
        ?? PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).MaxBy(hero => forms.Max(hero.GetPowerWith) - hero.GetPower());

    public static void Unequip(UnitInfo hero, EquipmentType slot)
    {
        if (hero.UnequipItem(slot) is not { } item) return;
        PlayerProfile.Instance.Inventory.AddToInventory(item, isNew: false);
        GameRequest.UnequipUnit(item.m_Id!);
    }
}
