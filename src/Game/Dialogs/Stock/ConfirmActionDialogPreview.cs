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
        Add("leave", static () =>
        {
            SamplePlayer.Enter();
            CastleScene.Create();
            Dialog<ConfirmActionDialog>().Show(ConfirmActionDialog.RedirectMode.ExitGame, null);
        });
        Add("use up", static () => AskToUseUp(1));
        Add("use up many", static () => AskToUseUp(12));
    }

    static void AskToUseUp(int count)
    {
        SampleHeroes.Enter();
        Dialog<ConfirmActionDialog>().ShowLoss([.. PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: true).Take(count)],
            static () => { });
    }
}
