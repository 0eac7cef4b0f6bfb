using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>
/// Something that a player did, described by the goals of quests. Client and server create the same object for the same deed
/// and pass it to <see cref="QuestCounting"/>. The values say what was done, not how often: each deed counts as one step.
/// </summary>
public sealed record Deed
{
    public QuestGoalDaily Daily { get; init; }
    public (QuestGoalMain Goal, int Value1, int Value2)[] Main { get; init; } = [];
    public (QuestGoalRepetitive Goal, int Value) Repetitive { get; init; }

    /// <summary>For the quests of the Buried Garden, which earn hammers. Here the value says how much was done.</summary>
    public (FODEventQuestType Kind, int Value) HammerQuest { get; init; }

    public static Deed HeroLevelUp(int level, int rank) => new()
    {
        Daily = QuestGoalDaily.LevelUpHero, Main = [(QuestGoalMain.ReachRankAndLevelOfHeroOrHeroes, level, rank)],
    };

    public static Deed HeroRankUp(int level, int rank) => new()
    {
        Main = [(QuestGoalMain.ReachRankAndLevelOfHeroOrHeroes, level, rank)], Repetitive = (QuestGoalRepetitive.UpgradeHeroRank, rank),
    };

    public static Deed HeroHired(UnitData unit) => new()
    {
        Daily = QuestGoalDaily.HireHero, Main = HiredOf(unit.Race) is var goal and not QuestGoalMain.NoQuest ? [(goal, 1, 0)] : [],
        Repetitive = (QuestGoalRepetitive.HireHero, 1),
    };

    static QuestGoalMain HiredOf(UnitRace race) => race switch
    {
        UnitRace.Human => QuestGoalMain.HireHeroOfElement1,
        UnitRace.Dwarf => QuestGoalMain.HireHeroOfElement2,
        UnitRace.Elf => QuestGoalMain.HireHeroOfElement3,
        _ => QuestGoalMain.NoQuest,
    };

    /// <summary>The quality of a full set, which is six items of the same quality; null if the set isn't full.</summary>
    /// <param name="worn">the qualities of all items that a hero wears</param>
    public static ItemQuality? FullSet(IReadOnlyCollection<ItemQuality> worn)
    {
        const int Places = 6;
        return worn.Count == Places && worn.Distinct().Count() == 1 ? worn.First() : null;
    }

    /// <summary>A hero wears a full set, for the first time at his rank.</summary>
    public static Deed FullSetWorn(int rank, ItemQuality quality) => Single(QuestGoalMain.EquipFullEquipmentSetOnHero, rank, QualityNumber(quality));

    public static Deed AbilityUpgraded(int level) => Single(QuestGoalMain.UpgradeHeroAbility, level);
    public static Deed AccountLevelReached(int level) => Single(QuestGoalMain.GetAccountLevel, level);
    public static Deed GuildJoined { get; } = Single(QuestGoalMain.JoinGuild, 1);

    /// <param name="isGift">whether the player paid with waiting time instead of money</param>
    public static Deed LotBought(bool isGift) => isGift ? new() { HammerQuest = (FODEventQuestType.MarketBuy, 1) } : new()
    {
        Daily = QuestGoalDaily.PurchaseMarketLot, Repetitive = (QuestGoalRepetitive.PurchaseMarketLot, 1), HammerQuest = (FODEventQuestType.MarketBuy, 1),
    };

    public static Deed CrystalsSpent(int amount) => new() { HammerQuest = (FODEventQuestType.SpendCrystals, amount) };

    /// <summary>Counted for each item that was fed to another one.</summary>
    public static Deed ItemFed { get; } = new() { Daily = QuestGoalDaily.EnchantEquipment, Main = [(QuestGoalMain.EnhanceEquip, 1, 0)] };

    /// <summary>Counted for each level that an item has gained.</summary>
    public static Deed ItemLevelUp(int level) =>
        new() { Main = [(QuestGoalMain.EnchantEquipToLevel, level, 0)], Repetitive = (QuestGoalRepetitive.EnchantEquipment, level) };

    public static Deed AttributeRerolled { get; } = Single(QuestGoalMain.RerollEquipmentAttribute, 1);

    public static Deed RoadLootCollected { get; } = new() { Daily = QuestGoalDaily.CollectGrind };
    public static Deed DungeonEntered { get; } = new() { Daily = QuestGoalDaily.GoToDungeon, HammerQuest = (FODEventQuestType.DungeonEnter, 1) };
    public static Deed ArenaEntered { get; } = new() { Daily = QuestGoalDaily.CompleteArenaBattle };
    public static Deed BossAttacked { get; } = new()
    {
        Daily = QuestGoalDaily.AttackWorldBoss, Main = [(QuestGoalMain.ParticipateWorldBoss, 1, 0)], HammerQuest = (FODEventQuestType.AttackBoss, 1),
    };

    public static Deed ScoutStarted { get; } = new() { HammerQuest = (FODEventQuestType.StartScout, 1) };

    /// <summary>Counted in addition to <see cref="ScoutStarted"/>, for a mission that another member of the guild has shared.</summary>
    public static Deed ScoutHelped { get; } = new() { HammerQuest = (FODEventQuestType.HelpScout, 1) };

    public static Deed SiegeStarted { get; } = new() { HammerQuest = (FODEventQuestType.StartSiege, 1) };

    public static Deed MissionWon(MissionData mission, MissionDifficulty difficulty) =>
        Single(QuestGoalMain.CompleteCampaignMission, mission.GetMissionNumber(), (int)difficulty);
    public static Deed ScoutMissionWon { get; } = Single(QuestGoalMain.WinRoamingMonster, 1);
    public static Deed ArenaWon { get; } = new() { Repetitive = (QuestGoalRepetitive.WinPvP, 1), HammerQuest = (FODEventQuestType.PvPWin, 1) };
    public static Deed DungeonLevelWon(int level) => Single(QuestGoalMain.CompleteDungeonStage, level);

    /// <param name="order">the stage's number, counted from 0</param>
    public static Deed TowerStageWon(int order) => new()
    {
        Main = [(QuestGoalMain.TowerCompleteStage, order + 1, 0)], HammerQuest = (FODEventQuestType.CompleteTowerStage, 1),
    };

    public static Deed AllDailyQuestsClaimed { get; } = new() { Daily = QuestGoalDaily.CompleteAllDailyQuests };
    public static Deed DayClaimed { get; } = new() { Repetitive = (QuestGoalRepetitive.EarnCompleteAllDailyQuestReward, 1) };

    static Deed Single(QuestGoalMain goal, int value1, int value2 = 0) => new() { Main = [(goal, value1, value2)] };

    /// <summary>The number that quests use for a quality.</summary>
    public static int QualityNumber(ItemQuality quality) => quality switch
    {
        ItemQuality.Common => 0, ItemQuality.Uncommon => 1, ItemQuality.Rare => 2, ItemQuality.Epic => 3,
        ItemQuality.Legendary => 4, ItemQuality.VeryUncommon => 5, ItemQuality.BossT1 => 6, ItemQuality.BossT2 => 7, _ => -1,
    };
}
