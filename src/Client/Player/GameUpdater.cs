namespace Tyrmoria.Client;

/// <summary>
/// Turns the many changes of a frame into one event of each kind at its end, so that badges are counted and lists built
/// once. Also remembers the last place that the player can come back to.
/// </summary>
public sealed partial class GameUpdater : Singleton<GameUpdater>, IGameManager
{
    const string Castle = "Castle", Map = "Map";

    public static event Action? OnUnitsRedPointUpdate;

    /// <summary>Raised with whether the common chat and the guild's chat have new messages.</summary>
    public static event Action<(bool Common, bool Guild)>? OnChatMessagesUpdated;
    public static event Action? OnChatReadStatusUpdated;

    public static bool m_NotifyCommonChatUpdated, m_NotifyGuildChatUpdated, m_NotifyChatReadStatusUpdated;

    bool m_NeedUpdateUnitsRedPoint;

    public GameUpdater() => GenericGameManager.Instance.AddManager(this);

    public string LastGameScene { get; set; } = Castle;

    public void Reset()
    {
        m_NeedUpdateUnitsRedPoint = false;
        LastGameScene = Castle;
    }

    protected override void LateUpdate()
    {
        if (m_NeedUpdateUnitsRedPoint)
        {
            m_NeedUpdateUnitsRedPoint = false;
            OnUnitsRedPointUpdate.RaiseSafely();
        }
        if (m_NotifyCommonChatUpdated || m_NotifyGuildChatUpdated)
        {
            OnChatMessagesUpdated.RaiseSafely((m_NotifyCommonChatUpdated, m_NotifyGuildChatUpdated));
            m_NotifyCommonChatUpdated = m_NotifyGuildChatUpdated = false;
        }
        if (m_NotifyChatReadStatusUpdated)
        {
            m_NotifyChatReadStatusUpdated = false;
            OnChatReadStatusUpdated.RaiseSafely();
        }
    }

    [Listens(typeof(Inventory), nameof(Inventory.OnInventoryChanged))]
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGoldAmountChanged))]
    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnLevelChanged))]
    void AskForUnits() => m_NeedUpdateUnitsRedPoint = true;

    [Listens(typeof(Scenes), nameof(Scenes.ActiveChanged))]
    void RememberScene(string name)
    {
        if (name is Castle or Map) LastGameScene = name;
    }
}
