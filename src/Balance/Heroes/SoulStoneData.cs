using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A stone that summons heroes.</summary>
public sealed class SoulStoneData : IDataStorageObject
{
    /// <summary>The types by their numbers in the balance, which differ from those of the enumeration.</summary>
    static readonly SoulStoneType[] s_Numbered =
        [SoulStoneType.Arena, SoulStoneType.Vortan, SoulStoneType.Dungeon, SoulStoneType.WorldBoss, SoulStoneType.Guild];

    public string Id { get; private set; } = null!;
    public SoulStoneType StoneType { get; private set; }

    /// <summary>The loot table that is rolled once for each summoning.</summary>
    public string? LootId { get; private set; }

    /// <summary>The id of the stone's material in the inventory.</summary>
    public string? MaterialId { get; private set; }

    public int CrystalsForSingleExchange { get; private set; }
    public int CrystalsForMultipleExchange { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        StoneType = ParseType(json.GetInt("type"));
        LootId = json.TextOrNone("loot_id");
        MaterialId = json.TextOrNone("material_id");
        CrystalsForSingleExchange = json.GetInt("crystals1");
        CrystalsForMultipleExchange = json.GetInt("crystals10");
        return true;
    }

    /// <summary>The price in crystals of one stone or of ten at once; 0 for stones that aren't sold.</summary>
    public int GetPrice(int amount) => amount == 1 ? CrystalsForSingleExchange : CrystalsForMultipleExchange;

    public static SoulStoneType ParseType(int number) =>
        (uint)number < (uint)s_Numbered.Length ? s_Numbered[number] : SoulStoneType.Unknown;

    /// <summary>The number of a type in the balance.</summary>
    public static int GetNumber(SoulStoneType type) => Array.IndexOf(s_Numbered, type);
}

public sealed class SoulStonesDataStorage() : BaseDataStorage<SoulStoneData, SoulStonesDataStorage>("soul_stones")
{
    public SoulStoneData? GetSoulStoneDataByMaterialId(string? materialId)
    {
        foreach (SoulStoneData stone in Records)
            if (stone.MaterialId == materialId) return stone;
        return null;
    }
}
