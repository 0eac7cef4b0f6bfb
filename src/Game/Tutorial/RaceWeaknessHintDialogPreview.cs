namespace Tyrmoria.Game;

sealed class RaceWeaknessHintDialogPreview : Preview
{
    protected override void Describe() => Add("all", static () => Dialog<RaceWeaknessHintDialog>().Show());
}
