namespace Tyrmoria.Client;

/// <summary>A hero rises to the next rank, and others are given for it. It holds at once, and the server is told.</summary>
public static class HeroRanks
{
    /// <summary>Place by place, who has to be given. None when the hero can't rise any more.</summary>
    public static FuseUnitsRuleRequirement[] PlacesFor(UnitInfo hero) =>
        hero.IsMaxRank() || hero.GetData() is not { } kind ? [] : FuseUnitsRulesConfig.Instance.GetPlaces(kind.Race, hero.Rank + 1);

    public static bool Fits(FuseUnitsRuleRequirement place, UnitInfo given, UnitInfo hero) =>
        given != hero && given.GetData() is { } kind && hero.GetData() is { } rising && place.IsUnitFitsRequirement(kind, given.Rank, rising);

    /// <summary>Whom the next rank costs: for each place the first of these who fits, and nobody in two of them.</summary>
    public static IEnumerable<(FuseUnitsRuleRequirement Place, UnitInfo? Given)> Fill(UnitInfo hero, IEnumerable<UnitInfo> offered)
    {
        List<UnitInfo> given = [];
        foreach (FuseUnitsRuleRequirement place in PlacesFor(hero))
        {
            UnitInfo? fitting = offered.FirstOrDefault(one => !given.Contains(one) && Fits(place, one, hero));
            if (fitting is not null) given.Add(fitting);
            yield return (place, fitting);
        }
    }

    /// <summary>Nothing is missing for the next rank, and no squad loses anybody by it.</summary>
    public static bool IsReady(UnitInfo hero) => hero.CanRankUp()
        && Fill(hero, AtRest).All(static place => place.Given is not null);

    /// <summary>Somebody of the squad can rise now that this one is there.</summary>
    public static bool IsLastMissing(UnitInfo newcomer) => PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default)
        .Any(hero => IsReady(hero) && Fill(hero, AtRest.Where(one => one != newcomer)).Any(static place => place.Given is null));

    /// <summary>The least risen first: a place that takes anybody leaves the others to those that ask for a rank.</summary>
    static IEnumerable<UnitInfo> AtRest => PlayerProfile.Instance.PlayerHeroes.Values
        .Where(static one => !PlayerProfile.Instance.IsHeroInAnyArmy(one)).OrderBy(static one => one.Rank).ThenBy(static one => one.Level);

    /// <summary>
    /// Whose next rank is nearer by these newcomers: of the squad, whoever misses the fewest for it. Whoever misses nobody is told of again.
    /// None when no place was waiting for them: most echoes have too low a rank for the higher ones.
    /// </summary>
    public static RankAhead? FindNearest(IEnumerable<UnitInfo> newcomers)
    {
        HashSet<string?> ids = [.. newcomers.Select(static one => one.m_DbId)];
        UnitInfo[] echoes = [.. Echoes], before = [.. EchoesAmong(PlayerProfile.Instance.PlayerHeroes.Values.Where(one => !ids.Contains(one.m_DbId)))];
        return PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).Select(hero => Ahead(hero, echoes))
            .Where(rank => rank.Helpers > 0 && (rank.Helpers == rank.Needed || rank.Helpers > Ahead(rank.Hero, before).Helpers))
            .OrderByDescending(static rank => rank.IsReady).ThenBy(static rank => rank.Needed - rank.Helpers)
            .ThenBy(static rank => rank.Level - rank.Hero.Level).FirstOrDefault();

        static RankAhead Ahead(UnitInfo hero, UnitInfo[] echoes) => new(hero, [.. Fill(hero, echoes)]);
    }

    /// <summary>Nobody misses this echo, and others are enough for the hero's next rank.</summary>
    public static bool Spares(UnitInfo hero, UnitInfo echo) =>
        Echoes.Contains(echo) && Fill(hero, Echoes.Where(one => one != echo && one != hero)).All(static place => place.Given is not null);

    /// <summary>Heroes in no squad of whom the player has a better one: nobody misses them. The least grown first.</summary>
    static IEnumerable<UnitInfo> Echoes => EchoesAmong(PlayerProfile.Instance.PlayerHeroes.Values);

    static IEnumerable<UnitInfo> EchoesAmong(IEnumerable<UnitInfo> heroes) => heroes.GroupBy(static hero => hero.GameDataId)
        .SelectMany(static same => same.OrderByDescending(PlayerProfile.Instance.IsHeroInAnyArmy).ThenByDescending(static hero => hero.Rank)
            .ThenByDescending(static hero => hero.Level).Skip(1))
        .Where(static hero => !PlayerProfile.Instance.IsHeroInAnyArmy(hero)).OrderBy(static hero => hero.Rank).ThenBy(static hero => hero.Level);

    /// <param name="given">one for each place, in its order</param>
    public static bool TryRaise(UnitInfo hero, IReadOnlyList<UnitInfo> given)
    {
        if (!hero.CanRankUp() || given.Contains(hero)) return false;
        if (!FuseUnitsRulesConfig.Instance.IsEnough(hero.Data, hero.Rank + 1, [.. given.Select(static one => (one.Data, one.Rank))])) return false;
        PlayerProfile.Instance.TakeOutOfArmies(given);
        foreach (UnitInfo one in given) PlayerProfile.Instance.RemoveHero(one);
        hero.UpRank();
        GameRequest.HeroRankUp(hero.m_DbId!, given.Select(static one => one.m_DbId!));
        return true;
    }
}

/// <summary>A hero's next rank, and which of its places echoes can take.</summary>
public sealed record RankAhead(UnitInfo Hero, (FuseUnitsRuleRequirement Place, UnitInfo? Given)[] Places)
{
    public int Rank => Hero.Rank + 1;
    public int Needed => Places.Length;
    public int Helpers => Places.Count(static place => place.Given is not null);

    /// <summary>That he needs for it.</summary>
    public int Level => GameData.Instance.Global.GetUnitMaxLevel(Hero.Rank);
    public bool IsReady => Helpers == Needed && Hero.CanRankUp();
}
