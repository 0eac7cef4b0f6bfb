using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A point of the world map where scouts and bosses can appear.</summary>
public sealed class SpawnData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? EpisodeId { get; private set; }
    public float PositionX { get; private set; }
    public float PositionY { get; private set; }
    public bool IsOnWater { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        EpisodeId = json.TextOrNone("episode_id");
        PositionX = json.GetFloat("position_x");
        PositionY = json.GetFloat("position_y");
        IsOnWater = json.GetBool("on_water");
        return true;
    }
}

public sealed class SpawnsDataStorage() : BaseDataStorage<SpawnData, SpawnsDataStorage>("spawns");

/// <summary>A figure on the world map.</summary>
public sealed class DynamicObjectData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Template { get; private set; }
    public string? m_Icon { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Template = json.TextOrNone("prefab");
        m_Icon = json.TextOrNone("icon");
        return true;
    }

    public string? GetIconPath() => m_Icon;
}

public sealed class DynamicObjectsDataStorage() : BaseDataStorage<DynamicObjectData, DynamicObjectsDataStorage>("dynamic_objects");
