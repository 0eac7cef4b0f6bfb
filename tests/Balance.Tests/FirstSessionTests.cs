/*
 * Plays the start of the game in numbers, on the balance that BalanceSource.Expand gives and not
 * on the small one. It takes the gold and materials of a new player, adds what the first missions
 * pay, spends on levels for one unit, and then asks whether the rest still pays for one
 * enhancement. The order matters, because levelling and enhancing draw on the same gold. Take
 * books the contents of a chest into m_Owned, which the later steps read.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.Balance.Tests;

/// <summary>
/// The lessons of the first evening ask for things that the first three victories bring. Whoever spends as much as possible on Saril's levels must have
/// something left to sharpen her knife.
/// </summary>
public class FirstSessionTests
{
    const int LessonMissions = 3, HighestLessonLevel = 5;

    /// <summary>
    /// Holds materials and equipment under their ids. Material amounts add up, while equipment is
    /// only marked with 1 however often it drops.
    /// </summary>
    readonly Dictionary<string, int> m_Owned = [];

    [Fact]
    public void The_first_victories_pay_for_the_lessons()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        JsonObject start = SourceFile.Read("new_player");
        int gold = (int)start.Number("gold");
        foreach ((string material, JsonNode? amount) in start.Part("materials")) m_Owned[material] = (int)amount!;
        // Missions whose number is 0 or less are passed over.
        foreach (MissionData mission in MissionsDataStorage.Instance.Records.Where(mission => mission.GetMissionNumber() is > 0 and <= LessonMissions))
        {
            gold += mission.GetDefaultGoldReward(MissionDifficulty.Normal);
            // Where a mission can give several chests, the one with the greatest weight is taken,
            // the likeliest and not the best.
            Take(LootboxesDataStorage.Instance.GetById(mission.GetLootboxData(MissionDifficulty.Normal).MaxBy(chest => chest.m_Weight)!.m_Id)!);
        }
        JsonObject ids = SourceFile.Read("ids");
        // Exactly one of each stone is expected, so a second one fails the test as well.
        Assert.Equal(1, m_Owned.GetValueOrDefault(ids.Text("dusty_stone")));
        Assert.Equal(1, m_Owned.GetValueOrDefault(ids.Text("cold_stone")));
        Assert.Contains(EquipmentDataStorage.Instance.Records, item => item.Type == EquipmentType.Weapon && m_Owned.ContainsKey(item.Id));
        Assert.Contains(EquipmentDataStorage.Instance.Records, item => item.Type == EquipmentType.Body && m_Owned.ContainsKey(item.Id));

        UnitData saril = UnitsDataStorage.Instance.GetById(ids.Text("saril"))!;
        int level = 1, dust = m_Owned["memory_dust"];
        for (; level < HighestLessonLevel; level++)
        {
            int price = FormulaHelper.CalculateGoldForUnitLevelUp(level, saril.DefaultRank), needed = FormulaHelper.CalculateUnitLevelingDustAmount(price);
            // Gold and dust must both suffice, and the first level that cannot be paid ends the
            // spending. At rank 0, for example, the step from level 1 costs 310 gold and 15 dust.
            if (price > gold || needed > dust) break;
            (gold, dust) = (gold - price, dust - needed);
        }
        Assert.True(level >= 3, $"Saril only reaches level {level}");

        GlobalData global = GameData.Instance.Global;
        // All the chalk dust goes into the enhancement, and gold is reckoned for every point it
        // gives, not just for those that one level needs.
        int experience = m_Owned["chalk_dust"] * global.GetEnhanceMaterialExpBonus("chalk_dust");
        Assert.True(experience >= global.GetBaseEnhanceExpAmount(ItemQuality.Common), "the dust is too little for one enhancement");
        Assert.True(gold >= experience * global.EnhancePricePerExpPoint, $"{gold} gold are left, and the enhancement costs more");
    }

    void Take(LootboxData chest)
    {
        // Only places that are certain to drop count, so the lessons do not depend on luck.
        foreach (LootboxItemData place in chest.m_LootList.Where(place => place.m_Chance >= 1))
        {
            LootData loot = LootsDataStorage.Instance.GetById(place.m_Id)!;
            foreach (LootItemMaterialData material in loot.m_Materials)
                m_Owned[material.m_MaterialId!] = m_Owned.GetValueOrDefault(material.m_MaterialId!) + material.m_Quantity;
            foreach (LootItemEquipmentData item in loot.m_Equipment) m_Owned[item.m_EquipmentId!] = 1;
        }
    }
}
