namespace Tyrmoria.Game;

/// <summary>Whoever is invited is asked before he is led into his castle here: somebody new goes through the first lessons where he wants to play.</summary>
sealed class LoadInvitation : LoadingStage
{
    protected override void OnStart() => OpenInvitation.Ask(() => Finish());
}
