namespace Tyrmoria.Game;

/// <summary>Souls of a stone with the same quality and quantity. They are shown as one entry, because a list of sixty heroes would be too long.</summary>
public sealed class SoulGroup(ItemQuality quality, int quantity)
{
    readonly List<LootItemMaterialData> m_Souls = [];

    public IReadOnlyList<LootItemMaterialData> Souls => m_Souls;
    public ItemQuality Quality => quality;
    public int Quantity => quantity;
    public float Weight { get; private set; }

    /// <summary>Whether the group has different souls. A single one is shown as itself.</summary>
    public bool IsMixed => m_Souls.Exists(soul => soul.m_MaterialId != m_Souls[0].m_MaterialId);

    /// <summary>Whether the group has heroes whom the player has never had. They are drawn first, so the group gives no echo as long as this is true.</summary>
    public bool HasStranger => m_Souls.Exists(IsStranger);

    /// <summary>The souls that can be drawn now.</summary>
    public IReadOnlyList<LootItemMaterialData> Coming => HasStranger ? m_Souls.FindAll(IsStranger) : m_Souls;

    static bool IsStranger(LootItemMaterialData soul) => SoulStones.IsStranger(MaterialsDataStorage.Instance.GetById(soul.m_MaterialId));

    /// <summary>The race of all heroes in the group; Unknown if there are several races.</summary>
    public UnitRace Race
    {
        get
        {
            UnitRace[] races = [.. m_Souls
                .Select(static soul => UnitsDataStorage.Instance.GetById(MaterialsDataStorage.Instance.GetById(soul.m_MaterialId)?.UnitId)?.Race)
                .OfType<UnitRace>().Distinct().Take(2)];
            return races.Length == 1 ? races[0] : UnitRace.Unknown;
        }
    }

    /// <summary>The best first.</summary>
    public static List<SoulGroup> Of(LootData? loot)
    {
        List<SoulGroup> groups = [];
        foreach (LootItemMaterialData entry in loot?.m_Materials ?? [])
        {
            if (MaterialsDataStorage.Instance.GetById(entry.m_MaterialId) is not { } material) continue;
            SoulGroup? group = groups.Find(group => group.Quality == material.Quality && group.Quantity == entry.m_Quantity);
            if (group is null) groups.Add(group = new(material.Quality, entry.m_Quantity));
            group.m_Souls.Add(entry);
            group.Weight += entry.m_Weight;
        }
        return [.. groups.OrderByDescending(static group => group.Quality).ThenBy(static group => group.Quantity)];
    }
}
