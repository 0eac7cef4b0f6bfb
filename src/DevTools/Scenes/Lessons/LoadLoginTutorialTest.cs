using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// Logs in as a guest whom the server has never seen. The tester's previous player is forgotten: otherwise the game would ask at its start whether to go back
/// to that player.
/// </summary>
sealed class LoadLoginTutorialTest : LoadingStage
{
    protected override void OnStart()
    {
        Authenticator.DeleteCurrentServerIdentityId();
        Authenticator.Instance.AuthenticateWithGuest(() => Finish(), error =>
        {
            Finish(error);
            return true;
        });
    }
}
