namespace Tyrmoria.Game;

/// <summary>Asks an invited player before a castle begins on this machine, so that new players do the first lessons where they want to play.</summary>
sealed class LoadInvitation : LoadingStage
{
    protected override void OnStart() => OpenInvitation.Ask(() => Finish());
}
