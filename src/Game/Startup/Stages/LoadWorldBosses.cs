namespace Tyrmoria.Game;

/// <summary>Fetches the great bosses that the player's guild can fight.</summary>
sealed class LoadWorldBosses : LoadingStage
{
    const int NoGuild = 20000;

    protected override void OnStart()
    {
        if (!PlayerProfile.Instance.IsInGuild())
        {
            Finish();
            return;
        }
        GameRequest.GetWorldBossesList(checkGuild: true, reply =>
        {
            WorldBossesManager.Instance.UpdateBossMissionsInfo(reply);
            Finish();
        }, error =>
        {
            if (error.m_ServerErrorCode != NoGuild) return false;
            Finish();
            return true;
        });
    }
}
