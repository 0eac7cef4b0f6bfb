using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Goes in as a guest whom the server has never seen.</summary>
sealed class LoadLoginTutorialTest : LoadingStage
{
    protected override void OnStart() => Authenticator.Instance.AuthenticateWithGuest(() => Finish(), error =>
    {
        Finish(error);
        return true;
    }, asSomebodyElse: true);
}
