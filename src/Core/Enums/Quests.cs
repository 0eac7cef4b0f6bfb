/*
 * Lists quest goals by kind, with separate numbering, so a number means nothing without its
 * enumeration: HireHero is 7 in QuestGoalDaily but 4 in QuestGoalRepetitive.
 */
namespace Tyrmoria.Core;

public enum QuestGoalDaily
{
    NoQuest, CompleteAllDailyQuests, CompleteArenaBattle, AttackWorldBoss, LevelUpHero, PurchaseMarketLot,
    EnchantEquipment, HireHero, CollectGrind, GoToDungeon, Count
}

public enum QuestGoalMain
{
    NoQuest, EnchantEquipToLevel, GetAccountLevel, EquipFullEquipmentSetOnHero, RerollEquipmentAttribute,
    IncreasePowerOfHero, IncreaseArmyPower, HireHeroOfElement1, HireHeroOfElement2, HireHeroOfElement3,
    ReachRankAndLevelOfHeroOrHeroes, UpgradeHeroAbility, CompleteDungeonStage, WinRoamingMonster, ParticipateWorldBoss,
    CompleteCampaignMission, EnhanceEquip, JoinGuild, TowerCompleteStage, Count
}

/// <summary>
/// Count is 7 and includes NoQuest at 0, so the real goals are 1 to 6.
/// </summary>
public enum QuestGoalRepetitive
{
    NoQuest, EarnCompleteAllDailyQuestReward, UpgradeHeroRank, EnchantEquipment, HireHero, PurchaseMarketLot, WinPvP, Count
}

public enum RepetitiveQuestType { Weekly, Monthly }
