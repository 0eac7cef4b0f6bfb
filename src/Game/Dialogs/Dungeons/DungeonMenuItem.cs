namespace Tyrmoria.Game;

/// <summary>The menu item that leads to the dungeons, or to their ruins in the castle.</summary>
public sealed partial class DungeonMenuItem : BattleMenuItem
{
    protected override bool IsOpen => PlayerProfile.Instance.Base.IsBuildingRepaired(BaseBuildingType.dungeons);
    public override bool HasMore => IsOpen && DungeonsManager.Instance is { IsInited: true } dungeons && dungeons.GetAvailableAttempts() > 0;
    protected override bool HasNews => UINotificationsManager.Instance.NeedShowDungeonNotification();

    protected override string State => !IsOpen ? Helper.GetWhatOpens(BaseBuildingType.dungeons, "need_to_repair_dungeons")
        : DungeonsManager.Instance.IsInited ? Localization.Format("attempts_amount", DungeonsManager.Instance.GetAvailableAttempts()) : "";

    /// <summary>
    /// The player has been told of the dungeons after a victory, so the item leads to their ruins in the castle even before they are repaired.
    /// </summary>
    protected override bool LeadsOn => IsOpen || Helper.IsBuildingUnlocked(BaseBuildingType.dungeons);

    public override void OnClickItem()
    {
        if (IsOpen) Navigator.Current.Open(EndlessDungeonsListDialog.Screen);
        else if (LeadsOn) RewardView.GoTo(BaseBuildingType.dungeons);
        else Navigator.Current.Toast(State);
    }

    [Listens(typeof(UINotificationsManager), nameof(UINotificationsManager.OnDungeonsWasShown))]
    void OnSeen() => UpdateNotification();

    [Listens(typeof(DungeonsManager), nameof(DungeonsManager.OnAttemptsAmountChanged))]
    void OnAttempts() => UpdateView();
}
