using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A hero of the squad after a victory: whether he has fallen, and whether he has done the most damage.</summary>
sealed class VictoryHero : Behaviour
{
    [FromLayout] BaseUnitPortrait m_Portrait = null!;
    [FromLayout] Widget m_Fallen = null!;
    [FromLayout] Label m_Deed = null!;

    public static void Show(VictoryHero[] places, IReadOnlyList<UnitInfo> heroes, Contexts? battle)
    {
        StageStatistics[] stages = battle is { gameState: { hasStatistics: true, statistics.Value: { } statistics } } ? [.. statistics.InOrderOfPlay] : [];
        ILookup<string?, SquadStatistics> fought = stages.SelectMany(static stage => stage.PlayerSquads).ToLookup(static squad => squad.Hero.HeroId);
        // Of a long battle only the last stages are known. They don't say who has done the most damage, nor who fell earlier.
        bool isWhole = stages is [{ m_StageNumber: 1 }, ..];
        string? best = isWhole ? fought.MaxBy(static squads => squads.Sum(static squad => squad.GetSquadTotalDamageApplied()))?.Key : null;
        HashSet<string> standing = [];
        List<UnitEntity> alive = battle?.meta.groups.value.PlayerLiveUnits.GetEntities([]) ?? [];
        // A lesson is won even if all heroes have fallen. Three grey heroes below "Victory" would mock a player who was too slow.
        bool isGift = alive.Count == 0;
        foreach (UnitEntity unit in alive)
            if (unit.IsAlive() && unit.hasPlayerDataId) standing.Add(unit.playerDataId.Value);

        places.Show(heroes, (place, hero) => place.Show(hero,
            hasFallen: !isGift && (!isWhole || fought.Contains(hero.m_DbId)) && !standing.Contains(hero.m_DbId!),
            isBest: best is not null && hero.m_DbId == best));
    }

    void Show(UnitInfo hero, bool hasFallen, bool isBest)
    {
        m_Portrait.Setup(hero);
        m_Portrait.IsGrey = hasFallen;
        // The same sign as in the fight. It is needed because the text may say something else about the hero.
        m_Fallen.SetActive(hasFallen);
        m_Deed.Text = isBest ? Localization.Get("victory_most_damage") : hasFallen ? Localization.Get("victory_fell") : "";
        m_Deed.Tone = isBest ? "gold" : "rose";
    }
}
