namespace Tyrmoria.DevTools;

/// <summary>What somebody does for his squad who knows the game: chooses it, raises, dresses and trains it.</summary>
/// <param name="settle">waits until the server has heard of everything</param>
sealed class HeroCare(Action settle)
{
    const int FrontRow = 3, Rows = 3;

    static PlayerProfile Player => PlayerProfile.Instance;
    static PlayerArmyInfo Army => Player.GetArmy(PlayerArmyType.Default)!;

    public static UnitInfo[] Heroes() => [.. Army.m_Squads.Select(static squad => squad.m_Hero).OrderByDescending(static hero => hero.GetPower())];

    public void Visit()
    {
        ChooseArmy();
        foreach (UnitInfo hero in Heroes()) RaiseRank(hero);
        foreach (UnitInfo hero in Heroes()) Dress(hero);
        Train();
    }

    /// <summary>The five who could become strongest, each hero once; who strikes by hand stands in front.</summary>
    void ChooseArmy()
    {
        UnitInfo[] best = [.. Player.PlayerHeroes.Values.OrderByDescending(static hero => hero.Rank).ThenByDescending(static hero => hero.GetData()!.Rarity).ThenByDescending(static hero => hero.Level)
            .DistinctBy(static hero => hero.GameDataId).Take(Constants.MaxSquadsInPlayerArmy)];
        if (best.Length == Army.CountUnits() && best.All(Army.HasUnit)) return;
        foreach (UnitInfo hero in Heroes())
            if (!best.Contains(hero)) Army.RemoveFromArmy(hero.m_DbId!);
        foreach (UnitInfo hero in best.Where(static hero => !Army.HasUnit(hero)))
        {
            IEnumerable<int> cells = Enumerable.Range(0, FrontRow * Rows).Where(static cell => !Army.m_Squads.Exists(squad => squad.m_SquadIndex == cell));
            bool isInFront = hero.GetData()!.BattleRole is BattleRole.Tank or BattleRole.Warrior;
            Army.AddToArmy(hero, isInFront ? cells.First() : cells.Last());
        }
        Army.Save();
        settle();
    }

    void RaiseRank(UnitInfo hero)
    {
        if (hero.CanRankUp() && ChooseGiven(hero, Player.PlayerHeroes.Values.Where(static one => !Player.IsHeroInAnyArmy(one)).OrderBy(static one => one.Level)) is { } given
            && HeroRanks.TryRaise(hero, given)) settle();
    }

    /// <summary>Whom the hero's next rank costs: for each place the first of these who fits. None when a place stays empty.</summary>
    public static List<UnitInfo>? ChooseGiven(UnitInfo hero, IEnumerable<UnitInfo> offered)
    {
        List<UnitInfo> given = [];
        foreach (FuseUnitsRuleRequirement place in HeroRanks.PlacesFor(hero))
        {
            if (offered.FirstOrDefault(one => !given.Contains(one) && HeroRanks.Fits(place, one, hero)) is not { } fitting) return null;
            given.Add(fitting);
        }
        return given.Count > 0 ? given : null;
    }

    void Dress(UnitInfo hero)
    {
        for (EquipmentType slot = 0; slot < EquipmentType.Count; slot++)
        {
            // Only what nobody stronger wears.
            EquipmentPlayerItem? best = Player.Inventory.GetEquipment(slot).OrderByDescending(static item => item.m_Data!.Quality).ThenByDescending(static item => item.Level).FirstOrDefault();
            if (best is null) continue;
            EquipmentPlayerItem? worn = hero.GetEquippedItem(slot);
            if (worn is not null && (worn.m_Data!.Quality, worn.Level).CompareTo((best.m_Data!.Quality, best.Level)) >= 0) continue;
            HeroOutfit.Equip(hero, best);
        }
        settle();
    }

    /// <summary>The squad rises together.</summary>
    void Train()
    {
        while (Heroes().Where(static hero => hero.CanLevelUp()).MinBy(static hero => hero.Level) is { } lowest && HeroTraining.TryRaise(lowest))
        {
            HeroTraining.Tell(lowest, 1);
            settle();
        }
    }
}
