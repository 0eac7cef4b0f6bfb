namespace Tyrmoria.Game;

/// <summary>Leads to the page where players meet, if there is one. It comes by itself only once, after a victory.</summary>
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
