namespace Tyrmoria.Game;

public sealed partial class TowerMenuItem : BattleMenuItem
{
    static int NeededLevel => GameData.Instance.Tower.AvailableFromLevel;

    public static bool IsReached => PlayerProfile.Instance.Level >= NeededLevel;
    public static void TellLevel() => Navigator.Current.Toast(Localization.Format("need_account_level", NeededLevel));

    protected override bool IsOpen => IsReached;
    protected override bool HasNews => UINotificationsManager.Instance.HasTowerNotification();

    protected override string State
    {
        get
        {
            if (!IsOpen) return Localization.Format("need_account_level", NeededLevel);
            TowerInfo tower = PlayerProfile.Instance.Tower;
            // A season may have ended while the game was open.
            tower.TryResetTowerSeason();
            return Localization.Format("tower_floor", Math.Min(tower.MaximumCompletedTowerOrder + 2, TowerStagesDataStorage.Instance.MaxStageOrder + 1));
        }
    }

    [Listens(typeof(UINotificationsManager), nameof(UINotificationsManager.OnTowerWasShown))]
    void OnSeen() => UpdateNotification();

    public override void OnClickItem()
    {
        if (IsOpen) Navigator.Current.Open("Tower");
        else TellLevel();
    }
}
