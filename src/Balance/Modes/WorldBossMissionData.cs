using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A boss that the guilds fight together; it is stronger for higher guilds.</summary>
public sealed class WorldBossMissionData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public BattleBackgroundType Background { get; private set; }
    public int TimeLimit { get; private set; }
    public string? DynamicObjectId { get; private set; }
    public int m_StagesAmount { get; private set; }
    public List<SquadData>?[] Squads { get; private set; } = [];
    public WorldBossReward[] m_Rewards { get; private set; } = [];

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
        Background = json.Name("background", BattleBackgroundType.Default);
        TimeLimit = json.GetInt("time_limit");
        DynamicObjectId = json.TextOrNone("dynamic_object");
        m_StagesAmount = json.GetInt("stages");
        Squads = new List<SquadData>?[m_StagesAmount];
        ParseSquads(json);
        m_Rewards = json.Objects("rewards", static element => new WorldBossReward(element));
        return true;
    }

    /// <summary>The bonus for exactly this guild level; 0 if the balance has none.</summary>
    public int GetBossLevelBonus(int guildLevel)
    {
        foreach (WorldBossReward reward in m_Rewards)
            if (reward.m_RequiredGuildLevel == guildLevel) return reward.m_Level;
        return 0;
    }

    void ParseSquads(JsonElement json)
    {
        foreach (string squadId in json.Texts("squads"))
        {
            if (SquadsDataStorage.Instance.GetById(squadId) is not { } squad)
                Log.Warning($"world boss | unknown stage squad [null], mission id: {Id}, squad id: {squadId}");
            else if (!StageSquads.Place(Squads, squad))
                Log.Warning($"world boss | unknown stage squad [wrong stage index], mission id: {Id}, squad id: {squadId}");
        }
    }
}

public sealed class WorldBossReward(JsonElement json)
{
    public readonly int m_RequiredGuildLevel = json.GetInt("guild_level");

    /// <summary>Added to the boss's level.</summary>
    public readonly int m_Level = json.GetInt("level");
}

public sealed class WorldBossMissionsDataStorage() : BaseDataStorage<WorldBossMissionData, WorldBossMissionsDataStorage>("boss_missions");
