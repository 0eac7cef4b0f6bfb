namespace Tyrmoria.Game;

/// <summary>Tells where the player can get a hero, or another one of the same kind.</summary>
static class HeroSources
{
    /// <param name="beside">the widget beside which the text opens</param>
    public static void Show(UnitData kind, Widget beside) =>
        UIManager.Instance?.ItemPopup?.ShowNote(Localization.Get("hero_sources"), Tell(kind), beside);

    internal static string Tell(UnitData kind) => string.Join("\n\n", Ways(kind));

    static IEnumerable<string> Ways(UnitData kind)
    {
        string[] many = [.. SoulSources.AtOnce(kind)];
        if (many.Length > 0) yield return string.Join("\n", many.Prepend(Localization.Get("hero_sources_many")));
        string stones = UIHelper.List(SoulSources.Stones(kind).Select(static stone => stone.GetFullName()));
        if (stones.Length > 0) yield return Localization.Format("hero_sources_stones", stones);
        string missions = string.Join("\n", Missions(kind));
        if (missions.Length > 0) yield return missions;
        string chests = UIHelper.List(SoulSources.Chests(kind));
        if (chests.Length > 0) yield return Localization.Format("hero_sources_chests", chests);
        bool isOwned = PlayerProfile.Instance.PlayerHeroes.Values.Any(hero => hero.GetData() == kind);
        yield return Localization.Get("hero_sources_markets") + (isOwned ? $" {Localization.Get("hero_sources_soul_market")}" : "");
    }

    static IEnumerable<string> Missions(UnitData kind)
    {
        for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
            if (SoulSources.Missions(kind, difficulty) is { } missions)
                yield return Localization.Format("hero_sources_missions", Localization.Get(difficulty.ToString()), missions.First, missions.Last);
    }
}
