using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>
/// What would help the player's squad and can be done at once, for the marks that lead there. There is nearly always enough gold for one more level, so levels
/// count only while the next mission is stronger than the squad. Heroes who aren't in the squad can wait.
/// </summary>
public static class SquadNeeds
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static PlayerArmyInfo? Squad => Player.GetArmy(PlayerArmyType.Default);

    public static bool HasAny() => Squad?.m_Squads.Exists(static member => Has(member.m_Hero)) == true;

    public static bool Has(UnitInfo hero) =>
        Squad?.HasUnit(hero) == true && (PlaceOf(hero) is not null || hero.CanLevelUp() && IsTooWeak());

    /// <summary>The first hero who needs something, and the slot if he needs an item.</summary>
    public static (UnitInfo Hero, EquipmentType? Slot)? FindFirst() =>
        Squad?.m_Squads.Find(static member => Has(member.m_Hero))?.m_Hero is { } hero ? (hero, PlaceOf(hero)) : null;

    static EquipmentType? PlaceOf(UnitInfo hero) => FindPlace(hero, HasItemFor) ?? FindPlace(hero, HasNewItemFor);

    static EquipmentType? FindPlace(UnitInfo hero, Func<UnitInfo, EquipmentType, bool> isWanted)
    {
        for (EquipmentType slot = 0; slot < EquipmentType.Count; slot++)
            if (isWanted(hero, slot)) return slot;
        return null;
    }

    /// <summary>The slot is empty, and there is an item for it in the bags.</summary>
    public static bool HasItemFor(UnitInfo hero, EquipmentType slot) =>
        Squad?.HasUnit(hero) == true && hero.GetEquippedItem(slot) is null && Player.Inventory.HasEquipment(slot);

    /// <summary>An item that the player hasn't looked at yet is better than the one that the hero wears.</summary>
    public static bool HasNewItemFor(UnitInfo hero, EquipmentType slot) =>
        Player.Inventory.GetEquipment(slot).Exists(static item => UINotificationsManager.Instance.IsNewEquipment(item.m_Id!))
            && HeroOutfit.FindBetter(hero, slot) is not null;

    /// <summary>The bags hold a scroll from which a hero of the squad can learn, and the player has the gold for the lesson.</summary>
    public static bool HasLesson() => Squad?.m_Squads.Exists(static member => member.m_Hero.CanUpgradeAbilities()
        && AbilityTraining.ResourcesFor(member.m_Hero).OfType<MaterialPlayerItem>().Any(AbilityTraining.CanPay)) == true;

    /// <summary>Compares the squad with the enemies as the campaign's page shows them, who may have grown careless.</summary>
    static bool IsTooWeak()
    {
        if (Player.GetFirstUncompletedMissionData(MissionDifficulty.Normal) is not { } next) return false;
        CampaignMissionConfig fight = Player.FightIn(next, MissionDifficulty.Normal);
        return Squad!.GetPower() < BattleKind.Of(fight).GetEnemyPower(fight);
    }
}
