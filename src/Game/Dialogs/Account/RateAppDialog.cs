namespace Tyrmoria.Game;

/// <summary>Invites the player to the pages of the community, if there are any. It opens by itself only once, after a victory.</summary>
public sealed class RateAppDialog : BaseDialog
{
    public static void TryShow()
    {
        if (!LocalGameState.IsWinLastBattle || LocalGameState.RateAppDialogShowed || !CommunityDialog.IsUseful) return;
        if (PlayerProfile.Instance.IsMissionCompleted(Constants.Mission11Id, MissionDifficulty.Normal)
            && UIManager.Instance is { } manager && !manager.IsAnyDialogShown())
            manager.ShowDialog(typeof(RateAppDialog));
    }

    protected override void OnShow()
    {
        base.OnShow();
        LocalGameState.SetRateAppDialogShowed();
    }

    void OnConfirm()
    {
        Hide();
        CommunityDialog.Open();
    }
}
