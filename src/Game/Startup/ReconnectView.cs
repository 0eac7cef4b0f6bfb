namespace Tyrmoria.Game;

/// <summary>Says that the server is silent, and lets the player press instead of wait.</summary>
sealed class ReconnectView : BehaviourOn<Canvas>
{
    const int OverDialogs = 31500;

    /// <summary>Not to be seen yet. It outlives all scenes.</summary>
    public static ReconnectView Open()
    {
        ReconnectView notice = Layouts.Create<ReconnectView>()!;
        notice.Home.SortingOrder = OverDialogs;
        notice.Home.OutlivesScene = true;
        return notice;
    }

    void OnClickTryNow()
    {
        OwnServer.Current?.EndIfSilent();
        RequestsManager.Instance.TryAtOnce();
    }
}
