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
        && Fill(hero, PlayerProfile.Instance.PlayerHeroes.Values.Where(static one => !PlayerProfile.Instance.IsHeroInAnyArmy(one)))
            .All(static place => place.Given is not null);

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
