using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A mission of a guild's scouts: a figure on the world map with enemies of its own.</summary>
public sealed class ScoutMissionData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public int m_StagesAmount { get; private set; }
    public List<SquadData>?[] Squads { get; private set; } = [];
    public int TimeLimit { get; private set; }
    public int Gold { get; private set; }
    public string? DynamicObjectId { get; private set; }
    public BattleBackgroundType Background { get; private set; }
    public int RequiredGuildLevel { get; private set; }

    /// <summary>The places on the map where the figure may stand.</summary>
    public string[] Spawns { get; private set; } = [];

    public string? LootboxId { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        m_StagesAmount = json.GetInt("stages");
        Squads = new List<SquadData>?[m_StagesAmount];
        ParseSquads(json);
        TimeLimit = json.GetInt("time_limit");
        Gold = json.GetInt("gold");
        DynamicObjectId = json.TextOrNone("dynamic_object");
        Background = json.RequiredNumber<BattleBackgroundType>("background");
        RequiredGuildLevel = json.GetInt("guild_level");
        Spawns = json.Texts("spawns");
        LootboxId = json.Objects("lootboxes", static element => element.TextOrNone("id")).FirstOrDefault();
        return true;
    }

    public int GetStagesAmount() => m_StagesAmount;

    /// <summary>The squads of a stage counted from 1.</summary>
    public List<SquadData>? GetSquads(int stageNum) => Squads[stageNum - 1];

    void ParseSquads(JsonElement json)
    {
        foreach (string squadId in json.Texts("squads"))
        {
            if (SquadsDataStorage.Instance.GetById(squadId) is not { } squad)
                Log.Warning($"null squad in scout. mission id: {Id}, squad id: {squadId}");
            else if (!StageSquads.Place(Squads, squad))
                Log.Warning($"unknown stage squad in scout. mission id: {Id}, squad id: {squadId}");
        }
    }
}

public sealed class ScoutMissionsDataStorage() : BaseDataStorage<ScoutMissionData, ScoutMissionsDataStorage>("scout_missions");
