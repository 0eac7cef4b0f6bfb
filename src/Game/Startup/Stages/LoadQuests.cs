namespace Tyrmoria.Game;

/// <summary>Fetches how far the player is with the quests, and in the calendar.</summary>
sealed class LoadQuests : LoadingStage
{
    protected override void OnStart() => GameRequest.QuestsGetInfo(reply =>
    {
        try { QuestsManager.Instance.Init(reply); }
        catch (Exception reason)
        {
            Fail(GameErrorCode.PROFILE_ERROR_02, reason);
            return;
        }
        Finish();
    });
}
