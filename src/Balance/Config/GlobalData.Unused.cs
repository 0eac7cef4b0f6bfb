/*
 * Copies a group of balance values into properties without calculating anything. ReadUnused gives
 * a fallback to only three of them, so whoever drops one of the other keys from the balance must
 * also remove the line that reads it.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Values that a balance must hold although nothing reads them any more.</summary>
public sealed partial class GlobalData
{
    public float ItemHPLvlScaling { get; private set; }
    public float ItemStrLvlScaling { get; private set; }
    public float ItemDefLvlScaling { get; private set; }
    public float ItemDmgLvlScaling { get; private set; }
    public float MinPhysDefAmount { get; private set; }
    public float MinMagDefAmount { get; private set; }
    public float RangedAttackMultiplier { get; private set; }
    public float MinimumUnitHP { get; private set; }
    public int MissionSkipPrice { get; private set; }
    public int[] m_RanksSoulsPrices { get; private set; } = [];
    public float BonusAccountExpMultiplier { get; private set; }
    public float BonusUnitsExpMultiplier { get; private set; }
    public int LevelDecreaseInGrind { get; private set; }

    void ReadUnused(JsonElement json)
    {
        ItemHPLvlScaling = json.GetFloat("ItemHPLvlScaling");
        ItemStrLvlScaling = json.GetFloat("ItemStrLvlScaling");
        ItemDefLvlScaling = json.GetFloat("ItemDefLvlScaling");
        ItemDmgLvlScaling = json.GetFloat("ItemDmgLvlScaling");
        MinPhysDefAmount = json.GetFloat("MinPhysDefAmount");
        MinMagDefAmount = json.GetFloat("MinMagDefAmount");
        RangedAttackMultiplier = json.GetFloat("ranged_dmg_mult");
        MinimumUnitHP = json.GetFloat("unit_minimum_hp");
        MissionSkipPrice = json.GetInt("battle_raid_price");
        // The name 'souls' stands for the list and also for the number inside each of its entries.
        m_RanksSoulsPrices = json.Steps("souls", "souls");
        // Both bonus multipliers fall back to 1, which leaves a multiplied amount unchanged.
        BonusAccountExpMultiplier = json.GetFloat("bonus_account_xp", 1);
        BonusUnitsExpMultiplier = json.GetFloat("bonus_unit_xp", 1);
        // The fallback already carries its sign: adding it to level 20 gives 15, while subtracting
        // it would give 25.
        LevelDecreaseInGrind = json.GetInt("GrindDecreaseLevel", -5);
    }
}
