/*
 * Holds the factors that ReadScaling takes from the balance: scales for rank, level and colour,
 * two lists by battle role, and bonus and minimum values for mobs. The role lists have getters
 * that share OfRole for the lookup, while the other values are plain properties.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The constants of the attribute and power formulas.</summary>
public sealed partial class GlobalData
{
    /// <summary>Ranks above this one are counted by the colour scales.</summary>
    public const int MaxHeroGoldStars = Constants.GoldToRedStarChangeRank;

    public float RankScale { get; private set; }
    public float LevelScale { get; private set; }
    public float ColorScale { get; private set; }
    public float RankScaleSecondary { get; private set; }
    public float ColorScaleSecondary { get; private set; }
    public float PowerConst { get; private set; }
    public float[] m_ClassModifiers { get; private set; } = [];
    public float[] m_ClassK { get; private set; } = [];

    public float MobBaseEquipmentBonus { get; private set; }
    public float MobSecondaryEquipmentBonus { get; private set; }
    public float MobMinCrit { get; private set; }
    public float MobMinXCrit { get; private set; }
    public float MobMinFort { get; private set; }
    public float MobMinAcc { get; private set; }

    public float GetClassModifier(BattleRole role) => OfRole(m_ClassModifiers, role);
    public float GetClassK(BattleRole role) => OfRole(m_ClassK, role);

    /// <summary>
    /// Roles count from 1, so role 1 reads index 0. The casts to uint check both ends in one
    /// comparison: role 0 gives -1, which becomes 4294967295 and is not below the length. Outside
    /// the list the result is 1, which leaves a product unchanged, so a short or empty list does
    /// not fail.
    /// </summary>
    static float OfRole(float[] table, BattleRole role)
    {
        int place = (int)role - 1;
        return (uint)place < (uint)table.Length ? table[place] : 1;
    }

    void ReadScaling(JsonElement json)
    {
        RankScale = json.GetFloat("rank_scale");
        RankScaleSecondary = json.GetFloat("rank_secondary_scale");
        LevelScale = json.GetFloat("lvl_scale");
        ColorScale = json.GetFloat("color_scale");
        ColorScaleSecondary = json.GetFloat("color_secondary_scale");
        PowerConst = json.GetFloat("power_const");
        // Both lists are read by position, so their numbers must stand in the order of BattleRole,
        // starting with the role of value 1.
        m_ClassModifiers = json.Numbers("class_modifier");
        m_ClassK = json.Numbers("class_k");
        MobBaseEquipmentBonus = json.GetFloat("MobEquipmentBonus");
        MobSecondaryEquipmentBonus = json.GetFloat("MobSecondaryEquipmentBonus");
        MobMinCrit = json.GetFloat("MobMinCrit");
        MobMinXCrit = json.GetFloat("MobMinXCrit");
        MobMinFort = json.GetFloat("MobMinFort");
        MobMinAcc = json.GetFloat("MobMinAcc");
    }
}
