using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>The health of the enemies of a scout or boss mission between attempts. Map, dialogs, battle and server share this class.</summary>
public sealed class MissionHp
{
    StageHp[] m_Stages = [];
    float m_StartHp, m_EndHp, m_MaxHp;

    /// <summary>The stage that the mission has reached, counted from 0.</summary>
    public int CurrentStageIndex { get; private set; }

    public int StagesCount => m_Stages.Length;
    public IEnumerable<SquadHp> Squads => m_Stages.SelectMany(static stage => stage.Squads);

    public void Init(WorldBossMissionData data, int bonusLevel) => Fill(data.Squads, bonusLevel);
    public void Init(ScoutMissionData data) => Fill(data.Squads, 0);

    void Fill(List<SquadData>?[] stages, int bonusLevel)
    {
        CurrentStageIndex = 0;
        m_Stages = [.. stages.Select(squads => new StageHp((squads ?? []).Select(squad => SquadHp.Create(squad, bonusLevel))))];
        m_MaxHp = CalculateTotalMaxHp();
    }

    /// <summary>False if the document doesn't have the format of <see cref="ToJson"/>; nothing has changed then.</summary>
    public bool Init(JsonObject json)
    {
        if (json["stage"].AsDouble() is null || json["stages"] is not JsonArray array) return false;
        StageHp?[] stages = new StageHp?[array.Count];
        foreach (JsonNode? entry in array)
        {
            int index = entry is JsonObject ? entry["stage_index"].AsInt(-1) : -1;
            if ((uint)index >= (uint)stages.Length || stages[index] is not null || (stages[index] = StageHp.Read(entry!["squads"])) is null) return false;
        }
        int current = json["stage"].AsInt(-1);
        if (current < 0 || current > stages.Length) return false;

        CurrentStageIndex = current;
        m_Stages = stages!;
        m_MaxHp = CalculateTotalMaxHp();
        return true;
    }

    /// <summary>Null for an index that the mission doesn't have.</summary>
    public StageHp? GetStage(int index) => (uint)index < (uint)m_Stages.Length ? m_Stages[index] : null;

    public void MoveToNextStage()
    {
        GetStage(CurrentStageIndex)?.SetHpToZero();
        CurrentStageIndex++;
    }

    /// <summary>Called when an attempt begins.</summary>
    public void Start() => m_StartHp = CalculateTotalCurrentHp();

    /// <summary>Called when an attempt has ended in this stage. Enemies that have healed themselves get no more health than they had when it began.</summary>
    /// <param name="hpLeft">returns the health that the battle has left an enemy of that stage</param>
    public void Finish(int stageIndex, Func<SquadHp, float> hpLeft)
    {
        CurrentStageIndex = stageIndex;
        foreach (SquadHp squad in GetStage(stageIndex)?.Squads ?? []) squad.Hero.SetHp(Math.Min(hpLeft(squad), squad.Hero.Hp()));
        m_EndHp = CalculateTotalCurrentHp();
    }

    /// <summary>
    /// Subtracts the damage of an attempt that began with another state of the same
    /// enemies. What exceeds an enemy's present health is subtracted from the others.
    /// </summary>
    /// <returns>the damage that exceeds the health of all enemies</returns>
    public float Suffer(MissionHp began, MissionHp left)
    {
        float more = 0;
        foreach (((SquadHp before, SquadHp after), SquadHp now) in began.Squads.Zip(left.Squads).Zip(Squads))
        {
            float blow = Math.Max(0, before.Hero.Hp() - after.Hero.Hp()), taken = Math.Min(blow, now.Hero.Hp());
            now.Hero.SetHp(now.Hero.Hp() - taken);
            more += blow - taken;
        }
        GoWhereSomebodyIsLeft();
        return Wound(more);
    }

    /// <summary>Finds the first stage with a living enemy, where the next attempt begins.</summary>
    void GoWhereSomebodyIsLeft()
    {
        int reached = Array.FindIndex(m_Stages, static stage => stage.Squads.Any(static squad => squad.Hero.Hp() > 0));
        CurrentStageIndex = reached >= 0 ? reached : Math.Max(0, StagesCount - 1);
    }

    /// <summary>Subtracts this much health from the enemies one after another. Used for attempts that aren't simulated as a battle.</summary>
    /// <returns>the damage that exceeds the health of all enemies</returns>
    public float Wound(float hp)
    {
        while (hp > 0 && GetStage(CurrentStageIndex) is { } stage)
        {
            foreach (SquadHp squad in stage.Squads)
            {
                float taken = Math.Min(hp, squad.Hero.Hp());
                squad.Hero.SetHp(squad.Hero.Hp() - taken);
                hp -= taken;
            }
            if (stage.Squads.Any(static squad => squad.Hero.Hp() > 0)) return 0;
            CurrentStageIndex++;
        }
        return hp;
    }

    /// <summary>
    /// Reads the state in which a client's fight has left these enemies. Some heal themselves
    /// during a fight, but none begins the next fight with more health than it had before.
    /// </summary>
    /// <returns>null if these are other enemies</returns>
    public MissionHp? ReadLeft(JsonObject? told)
    {
        MissionHp left = new();
        if (told is null || !left.Init(told) || left.StagesCount != StagesCount || !left.Enemies().SequenceEqual(Enemies())) return null;
        foreach ((SquadHp now, SquadHp before) in left.Squads.Zip(Squads)) now.Hero.SetHp(Math.Min(now.Hero.Hp(), before.Hero.Hp()));
        // The health decides where the next attempt begins, not the stage that the client names.
        left.GoWhereSomebodyIsLeft();
        return left;
    }

    IEnumerable<(string?, int, int, float)> Enemies() => Squads.Select(static squad => (squad.HeroId, squad.SectorNum, squad.HeroLevel, squad.Hero.m_MaxHp));

    /// <summary>From 0 to 100.</summary>
    public float GetMissionCompletionPercent() =>
        m_MaxHp == 0 ? 100 : Math.Clamp((m_MaxHp - CalculateTotalCurrentHp()) / m_MaxHp * 100, 0, 100);

    /// <summary>The damage of the last attempt, in percent of the total health.</summary>
    public float GetLastEnemyDamagePercent() => m_MaxHp == 0 ? 0 : (m_StartHp - m_EndHp) * 100 / m_MaxHp;

    public float CalculateTotalCurrentHp() => m_Stages.Sum(stage => stage.Squads.Sum(squad => squad.Hero.Hp()));
    public float CalculateTotalMaxHp() => m_Stages.Sum(stage => stage.Squads.Sum(squad => squad.Hero.m_MaxHp));

    public JsonObject ToJson() => new()
    {
        ["stage"] = CurrentStageIndex,
        ["stages"] = new JsonArray([.. m_Stages.Select((stage, index) => stage.ToJson(index))]),
    };
}
