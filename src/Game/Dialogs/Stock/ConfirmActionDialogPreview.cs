namespace Tyrmoria.Game;

sealed class ConfirmActionDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("release", () =>
        {
            Find("HeroInfoDialog")!.Show();
            Dialog<ConfirmActionDialog>().Show(ConfirmActionDialog.RedirectMode.DecomposeUnit, null);
        });
        Add("buy", () =>
        {
            Find("QuestsDialog")!.Show();
            Dialog<ConfirmActionDialog>().Show(ConfirmActionDialog.RedirectMode.AbilityGold, null);
        });
    }
}
