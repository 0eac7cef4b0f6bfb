namespace Tyrmoria.DevTools;

/// <summary>The player looks at what is new.</summary>
sealed class BadgeMoves : Moves
{
    static UINotificationsManager Badges => UINotificationsManager.Instance;

    public override void Load() => GameRequest.NotificationsGet(Badges.Init);
    public override IEnumerable<object> Books => [Badges];

    [Often(3)]
    public bool LookAtHeroes(Random dice) => Close(UINotificationType.NewHeroes);

    [Often(3)]
    public bool LookAtAvatars(Random dice) => Close(UINotificationType.NewAvatars);

    [Often(5)]
    public bool TouchItem(Random dice)
    {
        if (PlayerProfile.Instance.Inventory.GetEquipmentItems(false, false) is not { Count: > 0 } items) return false;
        string id = items[dice.Next(items.Count)].m_Id!;
        if (!Badges.IsNewEquipment(id)) return false;
        if (dice.Next(2) == 0) Badges.MarkEquipmentAsShown(id);
        else Badges.RemoveNewEquipmentNotification(id);
        return true;
    }

    static bool Close(UINotificationType list)
    {
        if (!Badges.HasAnyNotification(list)) return false;
        Badges.ClearNotifications(list);
        return true;
    }
}
