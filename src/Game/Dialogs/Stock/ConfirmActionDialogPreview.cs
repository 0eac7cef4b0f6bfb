namespace Tyrmoria.Game;

sealed class ConfirmActionDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("release", () => Dialog<ConfirmActionDialog>().Show(ConfirmActionDialog.RedirectMode.DecomposeUnit, null));
    }
}
