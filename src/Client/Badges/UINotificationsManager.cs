namespace Tyrmoria.Client;

/// <summary>Answers every screen that asks whether something new waits behind a button.</summary>
public sealed partial class UINotificationsManager : Singleton<UINotificationsManager>, IGameManager
{
    readonly UINotifications[] m_UINotifications =
        [new UINotificationsEquipment(), new UINotificationsAvatars(), new UINotificationsSouls(), new UINotificationsHeroes()];

    public UINotificationsManager() => GenericGameManager.Instance.AddManager(this);

    public UINotifications GetUINotifications(UINotificationType type) => m_UINotifications[(int)type];
    UINotificationsEquipment Equipment => (UINotificationsEquipment)GetUINotifications(UINotificationType.NewEquipment);

    /// <param name="reply">The lists that the server keeps, by kind.</param>
    public void Init(JsonObject reply)
    {
        foreach (UINotifications kind in m_UINotifications)
            kind.Init(reply.Get<JsonArray>(kind.GetNotificationType().ToString())?.Select(static id => id?.ToString()).OfType<string>() ?? []);
    }

    public void Reset()
    {
        (m_DungeonsShownUntil, m_TowerShownUntil, m_HasReferralReward) = (default, default, false);
        foreach (UINotifications kind in m_UINotifications) kind.Reset();
    }

    protected override void LateUpdate()
    {
        foreach (UINotifications kind in m_UINotifications) kind.Update();
    }

    public bool HasAnyNotification(UINotificationType type) => GetUINotifications(type).HasAnyNotifications();
    public bool HasNotification(UINotificationType type, string id) => GetUINotifications(type).HasNotification(id);
    public void AddNotification(UINotificationType type, string id) => GetUINotifications(type).AddNewNotification(id);
    public void RemoveNotification(UINotificationType type, string id) => GetUINotifications(type).RemoveNotification(id);
    public void ClearNotifications(UINotificationType type) => GetUINotifications(type).ClearNotifications();

    public void AddNewAvatarNotification(string id) => AddNotification(UINotificationType.NewAvatars, id);
    public bool IsNewAvatar(string id) => HasNotification(UINotificationType.NewAvatars, id);
    public bool HasNewAvatarsNotification() => HasAnyNotification(UINotificationType.NewAvatars);
    public void ClearNewAvatarNotification() => ClearNotifications(UINotificationType.NewAvatars);

    public void AddNewHeroNotification(string id) => AddNotification(UINotificationType.NewHeroes, id);
    public bool IsNewHero(string id) => HasNotification(UINotificationType.NewHeroes, id);
    public bool HasNewHeroesNotifications() => HasAnyNotification(UINotificationType.NewHeroes);
    public void RemoveNewUnitNotification(UnitInfo unit) => RemoveNotification(UINotificationType.NewHeroes, unit.m_DbId!);
    public void ClearNewHeroesNotifications() => ClearNotifications(UINotificationType.NewHeroes);

    public void AddNewEquipmentNotification(string id) => AddNotification(UINotificationType.NewEquipment, id);
    public void RemoveNewEquipmentNotification(string id) => RemoveNotification(UINotificationType.NewEquipment, id);
    public bool IsNewEquipment(string id) => HasNotification(UINotificationType.NewEquipment, id);
    public void MarkEquipmentAsShown(string id) => Equipment.MarkAsShownEquipment(id);
    public void ClearShownEquipmentNotifications() => Equipment.ClearShownNotifications();

    public void AddNewSoulsNotification(string materialId) => AddNotification(UINotificationType.NewSouls, materialId);
    public void RemoveNewSoulsNotification(string materialId) => RemoveNotification(UINotificationType.NewSouls, materialId);
    public bool HasNewSoulsNotification() => HasAnyNotification(UINotificationType.NewSouls) || Souls.CanCallSomebodyNew();
}
