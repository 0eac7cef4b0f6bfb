namespace Tyrmoria.Client;

/// <summary>The crystal mine fills its store tick by tick until the player empties it.</summary>
public sealed class MineInfo
{
    public static event Action? OnMineUpgraded;
    public static event Action? OnLastCollectionTimeUpdated;

    DateTime m_LastCollectionDateTime = PlayerProfile.Never;

    public MineInfo(JsonObject json)
    {
        m_Level = json.GetInt("level");
        TakeStart(json);
    }

    /// <summary>0 until it is opened.</summary>
    public int m_Level { get; private set; }

    static MineData Rules => GameData.Instance.Mine;
    MineLevelData? LevelData => Rules.GetMineLevelData(m_Level);

    /// <summary>What was produced since then lies in the store.</summary>
    public DateTime LastCollectionDateTime
    {
        get => m_LastCollectionDateTime;
        set
        {
            m_LastCollectionDateTime = value;
            OnLastCollectionTimeUpdated.RaiseSafely();
        }
    }

    public bool IsOpened() => m_Level > 0;
    public bool IsMaxLevel() => m_Level >= Rules.GetMaxMineLevel();
    public int GetProducedGemsAmount() => FormulaHelper.CalculateMineOutput(LevelData, ServerTime.UtcNow - m_LastCollectionDateTime);
    public bool IsStorageFilled() => GetProducedGemsAmount() == LevelData?.GemsStorageCapacity;

    public void UpgradeMine()
    {
        m_Level++;
        if (m_Level == 1) m_LastCollectionDateTime = ServerTime.UtcNow;
        OnMineUpgraded.RaiseSafely();
    }

    /// <summary>Takes the server's word on when the production began.</summary>
    public void TakeStart(JsonObject json)
    {
        if (json["produce_ts"]?.ToString() is { Length: > 0 }) LastCollectionDateTime = json.GetTime("produce_ts");
    }

    public bool TryCollectProducedCrystals()
    {
        int amount = GetProducedGemsAmount();
        if (amount <= 0) return false;
        bool wasFull = IsStorageFilled();
        PlayerProfile.Instance.AddGems(amount);
        Navigator.Current.AddGemsAnimated(amount);
        if (wasFull)
        {
            // What didn't fit is lost; the server says when the next tick began.
            LastCollectionDateTime = ServerTime.UtcNow;
            GameRequest.MineGetReward(TakeStart);
        }
        else
        {
            // The running tick goes on.
            MineLevelData level = LevelData!;
            LastCollectionDateTime = m_LastCollectionDateTime.AddSeconds(amount / level.GemsPerTick * level.ProduceTime);
            GameRequest.MineGetReward(static _ => { });
        }
        return true;
    }
}
