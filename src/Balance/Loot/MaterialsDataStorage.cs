/*
 * Sorts the materials into groups while the table is read, so that other code gets them without
 * searching the whole table. DataStorageObjectReaded puts a record into the list of its type,
 * attaches a soul to its unit, or files it in m_Unique, from which the shortcut properties read.
 * Units must be read first, because souls and cards are matched with them. OnReset empties the
 * groups for the next balance.
 */
namespace Tyrmoria.Balance;

/// <summary>The materials, with shortcuts to those that the code itself needs.</summary>
public sealed class MaterialsDataStorage() : BaseDataStorage<MaterialData, MaterialsDataStorage>("materials")
{
    /// <summary>
    /// Holds one record per type. A later record of the same type replaces the earlier one, so a
    /// shortcut suits only a type with a single record.
    /// </summary>
    readonly Dictionary<MaterialType, MaterialData> m_Unique = [];

    public List<MaterialData> m_Scrolls { get; } = [];
    public List<MaterialData> m_Dusts { get; } = [];
    public List<MaterialData> m_Ores { get; } = [];
    public List<MaterialData> m_SoulStones { get; } = [];

    /// <summary>The hero cards.</summary>
    public List<MaterialData> m_Units { get; } = [];

    public MaterialData? EnergyConsumeTicket => Unique(MaterialType.EnergyConsumeTicket);
    public MaterialData? SiegeCoin => Unique(MaterialType.SiegeToken);
    public MaterialData? EventFieldOfDreamsHammer => Unique(MaterialType.EventFieldOfDreamsHammer);
    public MaterialData? Gold => Unique(MaterialType.Gold);
    public MaterialData? Crystals => Unique(MaterialType.Crystals);
    public MaterialData? AccountExperience => Unique(MaterialType.Experience);
    public MaterialData? UnitLevelingDust => Unique(MaterialType.UnitLevelingDust);
    public MaterialData? GuildLevelCoin => Unique(MaterialType.GuildLevelCoin);
    public MaterialData? HeroEssence => Unique(MaterialType.HeroEssence);

    /// <summary>The fixed rewards of a record. Gold, crystals and experience are materials as well.</summary>
    public IEnumerable<(MaterialData Material, int Amount)> AsMaterials(string? materialId, int amount, int gold, int crystals, int experience = 0)
    {
        // Parts that are zero or negative are left out, and so is an unknown material: amount 0,
        // gold 50 and crystals 0 yield only the gold.
        if (amount > 0 && GetById(materialId) is { } material) yield return (material, amount);
        // Needs a Gold record in the table, as the lines below need Crystals and Experience.
        if (gold > 0) yield return (Gold!, gold);
        if (crystals > 0) yield return (Crystals!, crystals);
        if (experience > 0) yield return (AccountExperience!, experience);
    }

    /// <summary>The ore that the market buys.</summary>
    public IEnumerable<MaterialData> OreForSale => m_Ores.Where(static ore => ore.SellPrice > 0);

    /// <summary>The card that grants a hero.</summary>
    public MaterialData? GetUnitHeroData(string? unitId)
    {
        foreach (MaterialData card in m_Units)
            if (card.UnitId == unitId) return card;
        return null;
    }

    /// <summary>There is no dust for the quality between Uncommon and Rare: it uses the Rare dust.</summary>
    public MaterialData? GetDustData(ItemQuality quality)
    {
        // Without this swap the search below would look for a VeryUncommon dust and normally end
        // in null.
        if (quality == ItemQuality.VeryUncommon) quality = ItemQuality.Rare;
        foreach (MaterialData dust in m_Dusts)
            if (dust.Quality == quality) return dust;
        return null;
    }

    /// <summary>
    /// Null when no record of the type has been filed.
    /// </summary>
    MaterialData? Unique(MaterialType type) => m_Unique.GetValueOrDefault(type);

    protected override void DataStorageObjectReaded(MaterialData material)
    {
        switch (material.MaterialType)
        {
            case MaterialType.Scroll: m_Scrolls.Add(material); break;
            case MaterialType.Dust: m_Dusts.Add(material); break;
            case MaterialType.Ore: m_Ores.Add(material); break;
            case MaterialType.SoulStone: m_SoulStones.Add(material); break;
            // The condition is part of the case: a soul without a known unit goes to the default
            // branch and lands in m_Unique, as does such a card below.
            case MaterialType.Soul when UnitsDataStorage.Instance.GetById(material.UnitId) is { } unit: unit.SoulData = material; break;
            case MaterialType.Unit when UnitsDataStorage.Instance.HasData(material.UnitId): m_Units.Add(material); break;
            default: m_Unique[material.MaterialType] = material; break;
        }
    }

    /// <summary>
    /// Lowest quality first. List.Sort isn't stable, so stones of equal quality may change places.
    /// </summary>
    protected override void DataStorageInited() => m_SoulStones.Sort(static (a, b) => a.Quality.CompareTo(b.Quality));

    /// <summary>
    /// Reading only adds to the lists, so without this step the materials of an earlier balance
    /// would stay beside the new ones.
    /// </summary>
    protected override void OnReset()
    {
        m_Unique.Clear();
        m_Scrolls.Clear();
        m_Dusts.Clear();
        m_Ores.Clear();
        m_SoulStones.Clear();
        m_Units.Clear();
    }
}
