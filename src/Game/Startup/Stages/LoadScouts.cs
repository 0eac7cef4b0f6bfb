namespace Tyrmoria.Game;

/// <summary>Fetches the finds for which the player's guild needs help.</summary>
sealed class LoadScouts : LoadingStage
{
    protected override void OnStart()
    {
        if (PlayerProfile.Instance.IsInGuild()) ScoutManager.Instance.UpdateSharedMissionsList(() => Finish());
        else Finish();
    }
}
