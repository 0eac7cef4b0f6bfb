/*
 * Hands the server's list of bosses to WorldBossesManager, or finishes without a request if the
 * player is in no guild.
 */
namespace Tyrmoria.Game;

/// <summary>Fetches the great bosses that the player's guild can fight.</summary>
sealed class LoadWorldBosses : LoadingStage
{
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
            // The server may see no guild although the profile did; the start then goes on without
            // bosses.
            if (error.m_ServerErrorCode != ErrorCode.NoGuildForBosses) return false;
            Finish();
            return true;
        });
    }
}
