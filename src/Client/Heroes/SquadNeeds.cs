namespace Tyrmoria.Client;

/// <summary>
/// What would help the player's squad and can be done at once, for the marks that lead there. Gold for one more level is there nearly
/// always, so levels count only while the next mission is stronger than the squad. Heroes at rest can wait.
/// </summary>
public static class SquadNeeds
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static PlayerArmyInfo? Squad => Player.GetArmy(PlayerArmyType.Default);

    public static bool HasAny() => Squad?.m_Squads.Exists(static member => Has(member.m_Hero)) == true;

    public static bool Has(UnitInfo hero) =>
        Squad?.HasUnit(hero) == true && (EmptyPlaceOf(hero) is not null || hero.CanLevelUp() && IsTooWeak());

    /// <summary>The first who has a need, and the place that wants an item, if it is that.</summary>
    public static (UnitInfo Hero, EquipmentType? Slot)? FindFirst() =>
        Squad?.m_Squads.Find(static member => Has(member.m_Hero))?.m_Hero is { } hero ? (hero, EmptyPlaceOf(hero)) : null;

    static EquipmentType? EmptyPlaceOf(UnitInfo hero)
    {
        for (EquipmentType slot = 0; slot < EquipmentType.Count; slot++)
            if (HasItemFor(hero, slot)) return slot;
        return null;
    }

    /// <summary>Nothing is worn there, and something lies in the bags.</summary>
    public static bool HasItemFor(UnitInfo hero, EquipmentType slot) =>
        Squad?.HasUnit(hero) == true && hero.GetEquippedItem(slot) is null && Player.Inventory.HasEquipment(slot);

    /// <summary>A scroll that one of them can learn from lies in the bags, and the gold for the lesson as well.</summary>
    public static bool HasLesson() => Squad?.m_Squads.Exists(static member => member.m_Hero.CanUpgradeAbilities()
        && AbilityTraining.ResourcesFor(member.m_Hero).OfType<MaterialPlayerItem>().Any(AbilityTraining.CanPay)) == true;

    static bool IsTooWeak() =>
        Player.GetFirstUncompletedMissionData(MissionDifficulty.Normal)?.GetLastStageSquads(MissionDifficulty.Normal) is { } enemies
            && Squad!.GetPower() < enemies.Sum(static squad => squad.GetSquadPower());
}
