namespace Tyrmoria.DevTools;

/// <summary>Heroes rise in rank, learn from scrolls and each other, and are released.</summary>
sealed class AcademyMoves : Moves
{
    /// <summary>So many heroes always stay, to fight and to be dressed.</summary>
    const int Fewest = 6;

    static PlayerProfile Player => PlayerProfile.Instance;

    [Often(5)]
    public bool RaiseRank(Random dice)
    {
        int spare = Player.PlayerHeroes.Count - Fewest;
        foreach (UnitInfo hero in Player.PlayerHeroes.Values.Where(static hero => hero.CanRankUp()).OrderBy(_ => dice.Next()))
        {
            if (HeroCare.ChooseGiven(hero, Player.PlayerHeroes.Values.Where(CanGo)) is not { } given || given.Count > spare) continue;
            return !given.Any(one => Player.IsLastInAnyArmy(one, given)) && HeroRanks.TryRaise(hero, given);
        }
        return false;
    }

    public bool Learn(Random dice)
    {
        (UnitInfo Hero, IAbilityUpgradeResource By)[] lessons = [.. from hero in Player.PlayerHeroes.Values where hero.CanUpgradeAbilities()
            from resource in AbilityTraining.ResourcesFor(hero) where resource is not UnitInfo teacher || CanGo(teacher) select (hero, resource)];
        if (lessons.Length == 0) return false;
        (UnitInfo pupil, IAbilityUpgradeResource by) = lessons[dice.Next(lessons.Length)];
        if (!Player.EnoughGold(AbilityTraining.PriceOf(by))) return false;
        // No other button can be pressed before the reply arrives.
        bool isAsked = false;
        Session.Current.Wait(done =>
        {
            isAsked = AbilityTraining.TryRaise(pupil, by, _ => done(), done);
            if (!isAsked) done();
        });
        return isAsked;
    }

    [Often(3)]
    public bool Release(Random dice)
    {
        UnitInfo[] free = [.. Player.PlayerHeroes.Values.Where(static hero => !Player.IsHeroInAnyArmy(hero))
            .OrderBy(static hero => hero.Rank).ThenBy(static hero => hero.Level)];
        int most = Math.Min(free.Length, Player.PlayerHeroes.Count - Fewest);
        if (most <= 0) return false;
        HeroRelease.Release(free[..dice.Next(1, Math.Min(most, 5) + 1)]);
        return true;
    }

    static bool CanGo(UnitInfo hero) => Player.PlayerHeroes.Count > Fewest && !Player.IsLastInAnyArmy(hero);
}
