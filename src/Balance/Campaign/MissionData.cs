using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A fight of one or more stages, with its enemies and rewards for each of three difficulties.</summary>
public class MissionData : IDataStorageObject
{
    const int Difficulties = (int)MissionDifficulty.Count;

    public virtual string Id { get; protected set; } = null!;
    public string? EpisodeId { get; private set; }
    public string? m_NameLocalizationKey { get; private set; }
    public bool IsBoss { get; private set; }

    /// <summary>Counted from 1 along the campaign; 0 outside it.</summary>
    public int m_MissionNumberNormal { get; private set; }

    public string? Description { get; private set; }
    public BattleBackgroundType Background { get; private set; }
    public int AccountXp { get; private set; }

    /// <summary>By difficulty and stage; null for a stage without squads.</summary>
    public List<SquadData>?[][] Squads { get; } = new List<SquadData>?[Difficulties][];

    public (float X, float Y) PositionInUI { get; private set; }
    public string? NextMissionId { get; private set; }
    public string? PrevMissionsId { get; private set; }

    readonly MissionLootboxData[][] m_Lootboxes = new MissionLootboxData[Difficulties][];
    readonly int[] m_TimeLimit = new int[Difficulties];
    readonly int[] m_GoldReward = new int[Difficulties];

    public virtual bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        EpisodeId = json.TextOrNone("episode_id");
        m_NameLocalizationKey = json.TextOrNone("name");
        IsBoss = json.GetBool("boss");
        m_MissionNumberNormal = json.GetInt("number", 0);
        Description = json.TextOrNone("description");
        Background = json.Name("background", BattleBackgroundType.Default);
        AccountXp = json.GetInt("account_xp", 0);
        for (int i = 0; i < Difficulties; i++) Squads[i] = new List<SquadData>?[json.GetInt($"stages_{i}")];
        ParseSquads(json);
        PositionInUI = (json.GetFloat("position_x"), json.GetFloat("position_y"));
        NextMissionId = json.FirstText("next_missions");
        PrevMissionsId = json.FirstText("prev_missions");
        for (int i = 0; i < Difficulties; i++)
        {
            m_Lootboxes[i] = json.Objects($"lootboxes_{i}", static element => new MissionLootboxData(element));
            m_TimeLimit[i] = json.GetInt($"time_limit_{i}");
            m_GoldReward[i] = json.GetInt($"gold_{i}");
        }
        return true;
    }

    protected virtual void ParseSquads(JsonElement json)
    {
        foreach (string squadId in json.Texts("squads"))
        {
            if (SquadsDataStorage.Instance.GetById(squadId) is not { } squad)
                Log.Warning($"missions | unknown stage squad [null], mission id: {Id}, squad id: {squadId}");
            else if (!StageSquads.Place(Squads[(int)squad.MissionDifficulty], squad))
                Log.Warning($"missions | unknown stage squad [wrong stage index], mission id: {Id}, squad id: {squadId}");
        }
    }

    public int GetStagesAmount(MissionDifficulty difficulty) => Squads[(int)difficulty].Length;
    public List<SquadData>?[] GetSquadsForDifficulty(MissionDifficulty difficulty) => Squads[(int)difficulty];

    /// <summary>The squads of a stage counted from 1.</summary>
    public List<SquadData>? GetSquads(MissionDifficulty difficulty, int stageNum) => Squads[(int)difficulty][stageNum - 1];

    public List<SquadData>? GetLastStageSquads(MissionDifficulty difficulty) => GetSquads(difficulty, GetStagesAmount(difficulty));
    public MissionLootboxData[] GetLootboxData(MissionDifficulty difficulty) => m_Lootboxes[(int)difficulty];
    public int GetTimeLimit(MissionDifficulty difficulty) => m_TimeLimit[(int)difficulty];
    public int GetDefaultGoldReward(MissionDifficulty difficulty) => m_GoldReward[(int)difficulty];

    /// <summary>With the crown bonus that the player has at that time.</summary>
    public int GetGoldReward(MissionDifficulty difficulty, DateTime processTime, ICampaignProgress player)
    {
        int gold = GetDefaultGoldReward(difficulty);
        return player.HasCrownBonus(processTime) ? FormulaHelper.WithGoldBonus(gold, GameData.Instance.Global) : gold;
    }

    public int GetMissionNumber() => m_MissionNumberNormal;

    /// <summary>Missions of the campaign are called by their number, others by a name.</summary>
    public string GetNameLocalised(MissionDifficulty difficulty) => m_MissionNumberNormal > 0
        ? Localization.Format("campaign_mission_name", m_MissionNumberNormal)
        : Localization.Get(m_NameLocalizationKey ?? "");

    /// <summary>The strongest enemy of the first stage.</summary>
    public UnitData? GetSiegeBoss()
    {
        UnitData? boss = null;
        float best = 0;
        if (GetStagesAmount(MissionDifficulty.Normal) == 0) return null;
        foreach (SquadData squad in GetSquads(MissionDifficulty.Normal, 1) ?? [])
        {
            float power = squad.GetSquadPower();
            if (power <= best) continue;
            best = power;
            boss = UnitsDataStorage.Instance.GetById(squad.HeroId);
        }
        return boss;
    }
}

/// <summary>A chest that a mission can give, and how often it does compared to the others.</summary>
public sealed class MissionLootboxData(JsonElement json)
{
    public readonly string? m_Id = json.TextOrNone("id");
    public readonly float m_Weight = json.GetFloat("weight");
}
