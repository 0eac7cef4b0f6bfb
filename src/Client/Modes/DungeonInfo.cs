namespace Tyrmoria.Client;

/// <summary>How far the player has come in a dungeon, and whether it is open.</summary>
public sealed class DungeonInfo
{
    public static event Action<DungeonInfo>? OnDungeonUnlocked;

    int m_LastCompletedStageNumber;
    DateTime m_ForceUnlockEndTime;

    public DungeonInfo(JsonObject json)
    {
        Data = DungeonsDataStorage.Instance.GetById(json.Get<string>("id"));
        m_LastCompletedStageNumber = json.GetInt("max_order");
        // The highest stage that was reached may still be unfinished.
        if (m_LastCompletedStageNumber > 0 && !json.GetBool("done")) m_LastCompletedStageNumber--;
        KeepOpen(json);
    }

    /// <summary>Null when the balance doesn't know the dungeon.</summary>
    public DungeonData? Data { get; }

    public bool IsAvailable() => Data?.IsOpen(ServerTime.UtcNow, m_ForceUnlockEndTime) == true;

    internal void KeepOpen(JsonObject json)
    {
        DateTime until = json.GetTime("paid_aval_ends", PlayerProfile.Never);
        if (until > m_ForceUnlockEndTime) m_ForceUnlockEndTime = until;
    }

    /// <summary>Opens the dungeon outside its days.</summary>
    /// <param name="until">The dungeons' next reset.</param>
    public void UnlockDungeon(DateTime until)
    {
        m_ForceUnlockEndTime = until;
        OnDungeonUnlocked.RaiseSafely(this);
    }

    public void UpdateMaxCompletedLevel(int stage) => m_LastCompletedStageNumber = Math.Max(m_LastCompletedStageNumber, stage);
    public bool IsDungeonStageAvailable(int stage) => m_LastCompletedStageNumber >= stage - 1;
}
