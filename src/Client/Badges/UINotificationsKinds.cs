namespace Tyrmoria.Client;

public sealed class UINotificationsAvatars() : UINotifications(UINotificationType.NewAvatars)
{
    public static event Action? OnAvatarNotificationUpdated;

    protected override bool IsValidNotification(string id) =>
        PlayerProfile.Instance.OpenedAvatars.Contains(id) || PlayerProfile.Instance.UnitsEverOpened.Contains(id);
    protected override void NotifyCollectionChanged() => OnAvatarNotificationUpdated.RaiseSafely();
}

/// <summary>Souls that are enough to call a hero.</summary>
public sealed class UINotificationsSouls() : UINotifications(UINotificationType.NewSouls)
{
    public static event Action? OnSoulsNotificationUpdated;

    protected override bool IsValidNotification(string id) =>
        PlayerProfile.Instance.Inventory.GetMaterial(id) is { } souls && UnitsDataStorage.Instance.GetById(souls.m_Data.UnitId) is { } unit
        && souls.Amount >= GameData.Instance.Global.GetSoulsToUnlockAmount(unit.Rarity);
    protected override void NotifyCollectionChanged() => OnSoulsNotificationUpdated.RaiseSafely();
}

public sealed class UINotificationsHeroes() : UINotifications(UINotificationType.NewHeroes)
{
    public static event Action? OnHeroesNotificationUpdated;

    protected override bool IsValidNotification(string id) => PlayerProfile.Instance.GetHero(id) is not null;
    protected override void NotifyCollectionChanged() => OnHeroesNotificationUpdated.RaiseSafely();
}
