namespace Tyrmoria.Client;

/// <summary>How high the player stands in this season's tower, and the energy for more floors.</summary>
public sealed class TowerInfo
{
    const string EnergyRegenCronSchedule = "0 * * * *";

    public static event Action? OnTowerEnergyAmountChanged;

    /// <summary>Raised when a stage was won or taken, for quests that count them.</summary>
    public static event Action<TowerStageData>? OnTowerStageCompleted;

    /// <summary>Stages on reached floors that are still open.</summary>
    readonly HashSet<string> m_NotCompletedTowerStages = [];
    int m_TowerEnergyAmount;
    DateTime m_LastTowerEnergyUpdate = PlayerProfile.Never, m_TowerSeasonResetTime = PlayerProfile.Never;

    static TowerData Rules => GameData.Instance.Tower;

    /// <summary>The highest floor that was completed, counted from 0; -1 for none.</summary>
    public int MaximumCompletedTowerOrder { get; set; } = -1;

    public void Init(JsonObject json)
    {
        ReadEnergy(json);
        foreach (string id in json.Texts("relevant_stages"))
            MaximumCompletedTowerOrder = Math.Max(MaximumCompletedTowerOrder, TowerStagesDataStorage.Instance.GetById(id)?.Order ?? -1);
        m_NotCompletedTowerStages.UnionWith(json.Texts("aval_stages"));
        m_TowerSeasonResetTime = NextSeason();
    }

    public void Reset()
    {
        MaximumCompletedTowerOrder = -1;
        m_NotCompletedTowerStages.Clear();
        m_TowerEnergyAmount = 0;
        m_LastTowerEnergyUpdate = m_TowerSeasonResetTime = PlayerProfile.Never;
    }

    /// <summary>Energy is never spent here: each reply of the tower tells what is left.</summary>
    public void SyncEnergy(JsonObject response)
    {
        ReadEnergy(response.Needed("the_tower"));
        OnTowerEnergyAmountChanged.RaiseSafely();
    }

    public int CalculateEnergyProduced() => FormulaHelper.CalculateTowerEnergy(m_TowerEnergyAmount, ServerTime.UtcNow - m_LastTowerEnergyUpdate, Rules);
    public int GetEnergyAmount() => m_TowerEnergyAmount + CalculateEnergyProduced();
    public bool IsMaxTowerEnergy() => GetEnergyAmount() >= Rules.MaxEnergy;
    public static DateTime GetNextTowerEnergyUpdateTime() => Helper.GetNextOccurrence(EnergyRegenCronSchedule, ServerTime.UtcNow);

    public bool IsTowerStageCompleted(TowerStageData stage) => stage.IsCompleted(MaximumCompletedTowerOrder, m_NotCompletedTowerStages);
    public bool IsTowerStageAvailable(TowerStageData stage) => stage.IsReached(MaximumCompletedTowerOrder);

    /// <summary>The next door, from this one on, that is open and not done yet. The other doors of the same floor come first.</summary>
    public TowerStageData? NextOpenStage(TowerStageData from) => TowerStagesDataStorage.Instance.Records
        .Where(stage => stage.Order >= from.Order && IsTowerStageAvailable(stage) && !IsTowerStageCompleted(stage))
        .MinBy(static stage => (stage.Order, stage.Variant));

    public void CompleteTowerStage(TowerStageData stage)
    {
        OnTowerStageCompleted.RaiseSafely(stage);
        MaximumCompletedTowerOrder = stage.Complete(MaximumCompletedTowerOrder, m_NotCompletedTowerStages);
    }

    public void TryResetTowerSeason()
    {
        DateTime begun = m_TowerSeasonResetTime;
        if (begun > ServerTime.UtcNow) return;
        Reset();
        m_TowerSeasonResetTime = NextSeason();
        (m_TowerEnergyAmount, m_LastTowerEnergyUpdate) = (Rules.MaxEnergy, begun);
    }

    void ReadEnergy(JsonObject json)
    {
        m_TowerEnergyAmount = json.GetInt("tower_energy");
        m_LastTowerEnergyUpdate = json.GetTime("tower_update_energy_ts");
    }

    static DateTime NextSeason() => Helper.ParseGameTimer(Rules.ResetTimerId!);
}
