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

    /// <summary>0 until the mine is opened.</summary>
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
    public int GetProducedGemsAmount() => FormulaHelper.CalculateMineOutput(LevelData, ServerTime.UtcNow - m_LastCollectionDateTime);
    public bool IsStorageFilled() => GetProducedGemsAmount() == LevelData?.GemsStorageCapacity;

    /// <summary>When the next crystals are produced.</summary>
    public DateTime NextTickTime => After(static (mine, level) => FormulaHelper.CalculateMineTicks(level, mine.GetProducedGemsAmount()) + 1);

    public DateTime FullTime => After(static (_, level) => (level.GemsStorageCapacity + Math.Max(1, level.GemsPerTick) - 1) / Math.Max(1, level.GemsPerTick));

    DateTime After(Func<MineInfo, MineLevelData, int> ticks) =>
        LevelData is { } level ? m_LastCollectionDateTime.AddSeconds((double)ticks(this, level) * level.ProduceTime) : m_LastCollectionDateTime;

    /// <summary>Buys the next level, or the first one, which opens the mine. A player short of crystals is told so and led to where there are more.</summary>
    public bool TryBuyLevel()
    {
        if (Rules.GetMineLevelData(m_Level + 1) is not { } next
            || !PlayerProfile.Instance.TrySpendGems(next.UnlockCost, redirectToShopOnFail: true)) return false;
        bool isOpening = !IsOpened();
        UpgradeMine();
        GameRequest.MineUpgrade(reply =>
        {
            if (isOpening) TakeStart(reply);
        });
        return true;
    }

    public void UpgradeMine()
    {
        m_Level++;
        if (m_Level == 1) m_LastCollectionDateTime = ServerTime.UtcNow;
        OnMineUpgraded.RaiseSafely();
    }

    /// <summary>Takes over the server's time for the beginning of the production.</summary>
    public void TakeStart(JsonObject json)
    {
        if (json["produce_ts"]?.ToString() is { Length: > 0 }) LastCollectionDateTime = json.GetTime("produce_ts");
    }

    public bool TryCollectProducedCrystals()
    {
        int amount = GetProducedGemsAmount();
        if (amount <= 0) return false;
        PlayerProfile.Instance.AddGems(amount);
        Navigator.Current.AddGemsAnimated(amount);
        LastCollectionDateTime = FormulaHelper.CalculateMineStart(LevelData!, amount, m_LastCollectionDateTime, ServerTime.UtcNow);
        GameRequest.MineGetReward(reply =>
        {
            // Another tick may have ended while the request was under way.
            if (reply.GetInt("crystals", amount) - amount is not 0 and var more)
                PlayerProfile.Instance.SetGems(Math.Max(0, PlayerProfile.Instance.Gems + more));
            TakeStart(reply);
        });
        return true;
    }
}
