namespace Tyrmoria.Game;

/// <summary>Asks an invited player before he gets a castle on this machine, so that a new player does the first lessons where he wants to play.</summary>
sealed class LoadInvitation : LoadingStage
{
    protected override void OnStart() => OpenInvitation.Ask(() => Finish());
}
