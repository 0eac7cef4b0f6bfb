namespace Tyrmoria.Game;

/// <summary>What a hero's next rank takes, in words.</summary>
static class NextRank
{
    /// <summary>Which hero fits this slot of the next rank.</summary>
    public static string Wanted(FuseUnitsRuleRequirement place, UnitInfo target)
    {
        string who = place.m_FeedType switch
        {
            FeedType.SameUnit => Localization.Format("academy_wanted_same", target.GetName()),
            FeedType.SameRace => Localization.Get("academy_wanted_people"),
            _ => Localization.Get("academy_wanted_any"),
        };
        return place.m_RequiredRank > 0 ? Localization.Format("academy_wanted_rank", who, place.m_RequiredRank) : who;
    }

    /// <summary>
    /// Lists all heroes who have to be given up for the next rank. A player who learned that only at the highest level
    /// might have trained the hero in vain. null if there is no higher rank, or if the academy can't be opened yet.
    /// </summary>
    public static string? Describe(UnitInfo hero)
    {
        FuseUnitsRuleRequirement[] places = HeroRanks.PlacesFor(hero);
        if (places.Length == 0 || !Navigator.Current.CanOpen(AcademyFuseDialog.Screen)) return null;
        IEnumerable<string> wanted = places.CountBy(place => Wanted(place, hero)).Select(static who => who.Value > 1 ? $"{who.Key} ×{who.Value}" : who.Key);
        return Localization.Format("hero_next_rank", hero.Rank + 1, GameData.Instance.Global.GetUnitMaxLevel(hero.Rank)) + " " + string.Join(" · ", wanted);
    }
}
