namespace Tyrmoria.Game;

/// <summary>Fetches since when the squad has been gathering loot.</summary>
sealed class LoadIdleGrind : LoadingStage
{
    protected override void OnStart() => GameRequest.IdleGrindGetInfo(reply =>
    {
        PlayerProfile.Instance.IdleGrindInfo.UpdateInfo(reply);
        Finish();
    });
}
