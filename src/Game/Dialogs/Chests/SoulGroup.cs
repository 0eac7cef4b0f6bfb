namespace Tyrmoria.Game;

/// <summary>Souls of a stone that are equally good and equally many. Nobody reads a list of sixty heroes.</summary>
public sealed class SoulGroup(ItemQuality quality, int quantity)
{
    readonly List<LootItemMaterialData> m_Souls = [];

    public IReadOnlyList<LootItemMaterialData> Souls => m_Souls;
    public ItemQuality Quality => quality;
    public int Quantity => quantity;
    public float Weight { get; private set; }

    /// <summary>One soul alone can be named.</summary>
    public bool IsMixed => m_Souls.Exists(soul => soul.m_MaterialId != m_Souls[0].m_MaterialId);

    /// <summary>Whoever has never come comes first, so there is no echo as long as this is true.</summary>
    public bool HasStranger => m_Souls.Exists(IsStranger);

    /// <summary>Those who can come now.</summary>
    public IReadOnlyList<LootItemMaterialData> Coming => HasStranger ? m_Souls.FindAll(IsStranger) : m_Souls;

    static bool IsStranger(LootItemMaterialData soul) => SoulStones.IsStranger(MaterialsDataStorage.Instance.GetById(soul.m_MaterialId));

    /// <summary>Unknown when they come from several peoples.</summary>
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
