namespace Tyrmoria.Client;

/// <summary>
/// Turns the many changes of a frame into one event of each kind at its end, so that badges are counted and lists built
/// once. Also remembers the last place that the player can come back to.
/// </summary>
public sealed class GameUpdater : Singleton<GameUpdater>, IGameManager
{
    const string Castle = "Castle", Map = "Map";

    public static event Action? OnUnitsRedPointUpdate;

    /// <summary>With whether the common and the guild's chat have new messages.</summary>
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

    protected override void OnEnabled()
    {
        Inventory.OnInventoryChanged += AskForUnits;
        PlayerProfile.OnGoldAmountChanged += AskForUnits;
        UnitInfo.OnLevelChanged += AskForUnits;
        Scenes.ActiveChanged += RememberScene;
    }

    protected override void OnDisabled()
    {
        Inventory.OnInventoryChanged -= AskForUnits;
        PlayerProfile.OnGoldAmountChanged -= AskForUnits;
        UnitInfo.OnLevelChanged -= AskForUnits;
        Scenes.ActiveChanged -= RememberScene;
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

    void AskForUnits() => m_NeedUpdateUnitsRedPoint = true;
    void AskForUnits(UnitInfo _) => AskForUnits();

    void RememberScene(string name)
    {
        if (name is Castle or Map) LastGameScene = name;
    }
}
