namespace Tyrmoria.Game;

sealed class BattleMenuDialogPreview : Preview
{
    protected override void Describe() => Add("usual", static () =>
    {
        SampleDungeons.Enter();
        SampleArena.Enter();
        Dialog<BattleMenuDialog>().Show();
    });
}
