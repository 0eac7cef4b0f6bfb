/*
 * Holds a chest's record as the balance gives it, with hardly any logic of its own. Init copies
 * the members and builds the two lists, whose entries name missions and loots by id only. The
 * loots table is read after this one, so a loot can't be looked up inside Init, only once its own
 * table has been read.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A chest: what it gives, where it drops and how it looks.</summary>
public sealed class LootboxData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public TimeSpan OpenTime { get; private set; }
    public string? Name { get; private set; }
    public string? m_Icon { get; private set; }
    /// <summary>
    /// This range and the one for crystals are stored as read; Init neither orders nor clamps the
    /// bounds.
    /// </summary>
    public int GoldMin { get; private set; }
    public int GoldMax { get; private set; }
    public int CrystalsMin { get; private set; }
    public int CrystalsMax { get; private set; }
    public LootboxSize LootboxSize { get; private set; }
    public DropPlaceData[] m_DropList { get; private set; } = [];
    public LootboxItemData[] m_LootList { get; private set; } = [];
    public string? Template { get; private set; }
    public float UiScale { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        // The balance counts whole seconds: 5400 becomes 1 hour 30 minutes.
        OpenTime = TimeSpan.FromSeconds(json.GetInt("open_time"));
        Name = json.TextOrNone("name");
        m_Icon = json.TextOrNone("icon");
        GoldMin = json.GetInt("gold_min");
        GoldMax = json.GetInt("gold_max");
        CrystalsMin = json.GetInt("crystals_min");
        CrystalsMax = json.GetInt("crystals_max");
        LootboxSize = json.RequiredNumber<LootboxSize>("size");
        m_DropList = json.Objects("drops", static element => new DropPlaceData(element));
        m_LootList = json.Objects("loots", static element => new LootboxItemData(element));
        Template = json.TextOrNone("prefab");
        UiScale = json.GetFloat("ui_scale");
        return true;
    }

    /// <summary>
    /// Returned as it stands in the balance, whereas DungeonData.GetIconPath puts a folder before
    /// its icon.
    /// </summary>
    public string? GetIconPath() => m_Icon;
}

/// <summary>A mission that a chest drops in.</summary>
public sealed class DropPlaceData(JsonElement json)
{
    public readonly string? MissionId = json.TextOrNone("mission_id");
    public readonly float Weight = json.GetFloat("weight");

    /// <summary>The chest drops only on the first victory.</summary>
    public readonly bool FirstTime = json.GetBool("first_time");

    public readonly MissionDifficulty Difficulty = json.RequiredNumber<MissionDifficulty>("difficulty");
}

/// <summary>A loot table of a chest, and how likely it is given.</summary>
public sealed class LootboxItemData(JsonElement json)
{
    /// <summary>
    /// A key for LootsDataStorage; the entry doesn't hold the loot itself.
    /// </summary>
    public readonly string? m_Id = json.TextOrNone("loot_id");
    /// <summary>
    /// Kept as read, with no scaling to a sum of 1 or 100.
    /// </summary>
    public readonly float m_Chance = json.GetFloat("chance");
    public readonly bool m_IsRare = json.GetBool("is_rare");
}

public sealed class LootboxesDataStorage() : BaseDataStorage<LootboxData, LootboxesDataStorage>("lootboxes");
