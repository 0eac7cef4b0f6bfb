namespace Tyrmoria.Game;

/// <summary>Fetches what is marked as new for the player.</summary>
sealed class LoadNotifications : LoadingStage
{
    protected override void OnStart() => GameRequest.NotificationsGet(reply =>
    {
        UINotificationsManager.Instance.Init(reply);
        Finish();
    });
}
