namespace Tyrmoria.Client;

/// <summary>Raises a hero to the next rank, for which other heroes are given away. It takes effect at once, and the server is told.</summary>
public static class HeroRanks
{
    /// <summary>What is asked of each hero who has to be given away. Empty when the hero can't rise any more.</summary>
    public static FuseUnitsRuleRequirement[] PlacesFor(UnitInfo hero) =>
        hero.IsMaxRank() || hero.GetData() is not { } kind ? [] : FuseUnitsRulesConfig.Instance.GetPlaces(kind.Race, hero.Rank + 1);

    public static bool Fits(FuseUnitsRuleRequirement place, UnitInfo given, UnitInfo hero) =>
        given != hero && given.GetData() is { } kind && hero.GetData() is { } rising && place.IsUnitFitsRequirement(kind, given.Rank, rising);

    /// <summary>For each place of the next rank, the first of the offered heroes who fits, or null. No hero fills two places.</summary>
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

    /// <summary>The hero can rise now, and no squad loses a hero by it.</summary>
    public static bool IsReady(UnitInfo hero) => hero.CanRankUp()
        && Fill(hero, AtRest).All(static place => place.Given is not null);

    /// <summary>A hero of the squad can rise only because this newcomer is there.</summary>
    public static bool IsLastMissing(UnitInfo newcomer) => PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default)
        .Any(hero => IsReady(hero) && Fill(hero, AtRest.Where(one => one != newcomer)).Any(static place => place.Given is null));

    /// <summary>
    /// Heroes in no army, the lowest rank first: so a place that takes any hero leaves those of higher rank to the places that ask for a rank.
    /// </summary>
    static IEnumerable<UnitInfo> AtRest => PlayerProfile.Instance.PlayerHeroes.Values
        .Where(static one => !PlayerProfile.Instance.IsHeroInAnyArmy(one)).OrderBy(static one => one.Rank).ThenBy(static one => one.Level);

    /// <summary>
    /// The hero of the squad whose next rank is nearest now, by the number of heroes still missing. A hero counts only if these newcomers have filled a place
    /// for him, or if all his places are filled. Null when there is none: most echoes have too low a rank for the places of higher ranks.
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

    /// <summary>The hero can do without this echo: other echoes are enough for his next rank.</summary>
    public static bool Spares(UnitInfo hero, UnitInfo echo) =>
        Echoes.Contains(echo) && Fill(hero, Echoes.Where(one => one != echo && one != hero)).All(static place => place.Given is not null);

    /// <summary>Echoes: heroes in no army of whom the player has a better copy, so that they can be given away. The lowest rank and level first.</summary>
    static IEnumerable<UnitInfo> Echoes => EchoesAmong(PlayerProfile.Instance.PlayerHeroes.Values);

    static IEnumerable<UnitInfo> EchoesAmong(IEnumerable<UnitInfo> heroes) => heroes.GroupBy(static hero => hero.GameDataId)
        .SelectMany(static same => same.OrderByDescending(PlayerProfile.Instance.IsHeroInAnyArmy).ThenByDescending(static hero => hero.Rank)
            .ThenByDescending(static hero => hero.Level).Skip(1))
        .Where(static hero => !PlayerProfile.Instance.IsHeroInAnyArmy(hero)).OrderBy(static hero => hero.Rank).ThenBy(static hero => hero.Level);

    /// <param name="given">one hero for each place, in the same order</param>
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

/// <summary>A hero's next rank, and which echoes can take its places.</summary>
public sealed record RankAhead(UnitInfo Hero, (FuseUnitsRuleRequirement Place, UnitInfo? Given)[] Places)
{
    public int Rank => Hero.Rank + 1;
    public int Needed => Places.Length;
    public int Helpers => Places.Count(static place => place.Given is not null);

    /// <summary>The level that the hero needs for the next rank.</summary>
    public int Level => GameData.Instance.Global.GetUnitMaxLevel(Hero.Rank);
    public bool IsReady => Helpers == Needed && Hero.CanRankUp();
}
