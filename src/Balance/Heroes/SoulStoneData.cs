using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A stone that summons heroes.</summary>
public sealed class SoulStoneData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public SoulStoneType StoneType { get; private set; }

    /// <summary>Rolled once for each summoning.</summary>
    public string? LootId { get; private set; }

    /// <summary>The stone as the inventory holds it.</summary>
    public string? MaterialId { get; private set; }

    public int CrystalsForSingleExchange { get; private set; }
    public int CrystalsForMultipleExchange { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.Text("id")!;
        StoneType = ParseType(json.GetInt("type"));
        LootId = json.Text("loot_id");
        MaterialId = json.Text("material_id");
        CrystalsForSingleExchange = json.GetInt("crystals1");
        CrystalsForMultipleExchange = json.GetInt("crystals10");
        return true;
    }

    /// <summary>The balance's numbers are not those of the enumeration.</summary>
    public static SoulStoneType ParseType(int number) => number switch
    {
        0 => SoulStoneType.Arena,
        1 => SoulStoneType.Vortan,
        2 => SoulStoneType.Dungeon,
        3 => SoulStoneType.WorldBoss,
        4 => SoulStoneType.Guild,
        _ => SoulStoneType.Unknown
    };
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
