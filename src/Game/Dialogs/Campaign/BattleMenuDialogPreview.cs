namespace Tyrmoria.Game;

sealed class BattleMenuDialogPreview : Preview
{
    protected override void Describe() => Add("usual", static () =>
    {
        SamplePlayer.Enter();
        Dialog<BattleMenuDialog>().Show();
    });
}
