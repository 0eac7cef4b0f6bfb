namespace Tyrmoria.Client;

public enum LootboxState { Closed, Opening, Opened }

/// <summary>A chest in the castle that takes its time to open.</summary>
public sealed class LootboxInfo : IFrozenChest
{
    public static event Action<LootboxInfo>? OnStateChanged;

    bool m_IsClosed, m_WasOpenedInstantly;
    DateTime m_OpenEndTime = PlayerProfile.Never;

    public LootboxInfo(JsonObject json)
    {
        m_Id = json.Get<string>("id");
        m_Data = LootboxesDataStorage.Instance.GetById(json.Get<string>("reference_id"));
        m_SlotNum = json.GetInt("slot");
        if (json.ContainsKey("open_end_time")) m_OpenEndTime = json.GetTime("open_end_time");
        else m_IsClosed = OpenTime != TimeSpan.Zero;
    }

    public string? m_Id { get; }
    public LootboxData? m_Data { get; }
    public int m_SlotNum { get; }

    /// <summary>The player hasn't seen the chest in the castle yet.</summary>
    public bool IsFresh { get; set; }

    public TimeSpan OpenTime => m_Data?.OpenTime ?? TimeSpan.Zero;

    DateTime? IFrozenChest.OpenEnd
    {
        get => m_IsClosed ? null : m_OpenEndTime;
        set => Open(value!.Value);
    }

    public LootboxState GetState() =>
        m_IsClosed ? LootboxState.Closed : ServerTime.UtcNow >= m_OpenEndTime ? LootboxState.Opened : LootboxState.Opening;

    public bool StartOpen()
    {
        if (GetState() != LootboxState.Closed) return false;
        Open(ServerTime.UtcNow + OpenTime);
        return true;
    }

    /// <summary>For a lesson, which decides when the chest opens.</summary>
    public bool TutorialStartOpen()
    {
        Open(DateTime.MaxValue);
        return true;
    }

    public void SetInstantlyOpened()
    {
        if (GetState() == LootboxState.Opened) return;
        m_WasOpenedInstantly = true;
        Open(ServerTime.UtcNow);
    }

    /// <summary>Takes over the server's time of opening, unless the player has paid to open the chest now.</summary>
    public void SetOpenEndServerTime(DateTime time)
    {
        if (m_WasOpenedInstantly) return;
        LootboxState before = GetState();
        m_OpenEndTime = time;
        if (GetState() != before) NotifyStateChanged();
    }

    public TimeSpan GetTimeToOpen()
    {
        if (m_IsClosed) return OpenTime;
        TimeSpan left = m_OpenEndTime - ServerTime.UtcNow;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public int GetInstantOpenPrice() => CalculateInstantOpenPrice(GetTimeToOpen());
    public static int CalculateInstantOpenPrice(TimeSpan time) => FormulaHelper.CalculateInstantOpenPrice(time, GameData.Instance.Global);
    public void NotifyStateChanged() => OnStateChanged.RaiseSafely(this);

    void Open(DateTime end)
    {
        m_IsClosed = false;
        m_OpenEndTime = end;
        NotifyStateChanged();
    }
}
