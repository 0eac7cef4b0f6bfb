namespace Tyrmoria.Client;

/// <summary>The dungeons with the player's progress, and how many fights are left today.</summary>
public sealed partial class DungeonsManager : GameManagerSingleton<DungeonsManager>, IGameManager
{
    /// <summary>Attempts or their price may have changed.</summary>
    public static event Action? OnAttemptsAmountChanged;
    public static event Action? OnDungeonsInited;

    readonly List<DungeonInfo> m_Dungeons = [];
    int m_CurrentBuyAttemptsPrice, m_AvailableAttempts;
    bool m_HasChanged;

    public bool IsInited { get; private set; }

    /// <summary>When attempts and price are reset, by the server's clock.</summary>
    public DateTime NextRefreshTime { get; private set; }

    /// <summary>The server's token for the current battle; empty without one.</summary>
    public string m_ActiveBattleToken { get; set; } = "";

    static DungeonsConfigData Rules => GameData.Instance.Dungeons;
    static PlayerProfile Player => PlayerProfile.Instance;

    static DungeonsManager() => PlayerProfile.OnBuildingRepaired += static building =>
    {
        if (building == BaseBuildingType.dungeons) GameRequest.DungeonsGetInfo(Instance.Init);
    };

    /// <summary>Only the first reply is read; after it the client keeps the numbers itself.</summary>
    public void Init(JsonObject json)
    {
        if (IsInited) return;
        m_Dungeons.Clear();
        json.ReadEach("dungeons", dungeon => m_Dungeons.Add(new DungeonInfo(dungeon)));
        m_AvailableAttempts = json.GetInt("attempts");
        m_CurrentBuyAttemptsPrice = json.GetInt("buy_attempts_price");
        NextRefreshTime = Helper.ParseGameTimer(Rules.ResetTimer!);
        IsInited = true;
        OnDungeonsInited.RaiseSafely();
    }

    public void Reset()
    {
        if (!IsInited) return;
        m_Dungeons.Clear();
        IsInited = false;
        m_ActiveBattleToken = "";
        m_CurrentBuyAttemptsPrice = m_AvailableAttempts = 0;
    }

    /// <summary>A new day brings its own number of attempts.</summary>
    public void TryRefreshDungeons()
    {
        DateTime now = ServerTime.UtcNow;
        if (NextRefreshTime > now) return;
        m_AvailableAttempts = Rules.GetFreeAttemptsForDayOfWeek((int)now.DayOfWeek);
        m_CurrentBuyAttemptsPrice = Rules.DefaultAttemptBuyPrice;
        NextRefreshTime = Helper.ParseGameTimer(Rules.ResetTimer!, now);
        OnAttemptsAmountChanged.RaiseSafely();
        AskForDay();
    }

    /// <summary>
    /// The server counts fights and purchases that were under way at the end of the day for the new day, so the client asks it for the numbers. A change during
    /// this request may be in the reply or not, so then the client asks once more.
    /// </summary>
    void AskForDay()
    {
        m_HasChanged = false;
        GameRequest.DungeonsGetInfo(told =>
        {
            if (!IsInited) return;
            if (m_HasChanged)
            {
                AskForDay();
                return;
            }
            m_AvailableAttempts = told.GetInt("attempts", m_AvailableAttempts);
            m_CurrentBuyAttemptsPrice = told.GetInt("buy_attempts_price", m_CurrentBuyAttemptsPrice);
            told.ReadEach("dungeons", dungeon => GetDungeonById(dungeon.Get<string>("id"))?.KeepOpen(dungeon));
            OnAttemptsAmountChanged.RaiseSafely();
        });
    }

    public int GetAvailableAttempts()
    {
        TryRefreshDungeons();
        return m_AvailableAttempts;
    }

    public int GetBuyAttemptsPrice()
    {
        TryRefreshDungeons();
        return m_CurrentBuyAttemptsPrice;
    }

    public void AddAttempts(int amount)
    {
        TryRefreshDungeons();
        m_AvailableAttempts = Math.Max(0, m_AvailableAttempts + amount);
        m_HasChanged = true;
        OnAttemptsAmountChanged.RaiseSafely();
    }

    public void SpendAttempt() => AddAttempts(-1);

    /// <summary>Each further attempt of a day costs more. False when there aren't enough crystals.</summary>
    public bool BuyAttempt()
    {
        if (!Player.TrySpendGems(GetBuyAttemptsPrice())) return false;
        GameRequest.DungeonsBuyAttempt();
        m_CurrentBuyAttemptsPrice += Rules.AttemptBuyPriceIncrement;
        AddAttempts(1);
        return true;
    }

    /// <summary>Opens a dungeon until the next reset; the caller has taken the price.</summary>
    public void UnlockDungeon(DungeonInfo dungeonInfo)
    {
        TryRefreshDungeons();
        GameRequest.DungeonsUnlock(dungeonInfo.Data!.Id);
        dungeonInfo.UnlockDungeon(NextRefreshTime);
        AddAttempts(DungeonsConfigData.BonusAttemptsOnUnlock);
    }

    public DungeonInfo? GetDungeonById(string? dungeonId) => m_Dungeons.Find(dungeon => dungeon.Data?.Id == dungeonId);
    public DungeonInfo? GetDungeonByNumber(int number) => m_Dungeons.Find(dungeon => dungeon.Data?.Number == number);

    public bool CanEnterAnyDungeon() => GetAvailableAttempts() > 0 && m_Dungeons.Exists(static dungeon => dungeon.IsAvailable());
}
