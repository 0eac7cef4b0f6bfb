namespace Tyrmoria.Game;

sealed class BattleMenuDialogPreview : Preview
{
    protected override void Describe() => Add("usual", static () =>
    {
        SampleArena.Enter();
        Dialog<BattleMenuDialog>().Show();
    });
}
