/*
 * Registers sample states of ConfirmActionDialog, each of which first sets up its surroundings
 * (another dialog or sample player data) and then asks the question through the dialog's own
 * methods.
 */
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
        Add("leave", static () => Leave());
        Add("leave friends", static () => Leave("Rosie", "Uncle Tam"));
        Add("use up", static () => AskToUseUp(1));
        Add("use up many", static () => AskToUseUp(12));
        Add("use up others too", static () =>
        {
            AskToUseUp(1);
            // Has to follow ShowLoss, which sets the body anew, whereas Warn only appends to it.
            Dialog<ConfirmActionDialog>().Warn(Localization.Format("confirm_use_up_others", 2));
        });
    }

    static void Leave(params string[] friends)
    {
        SamplePlayer.Enter();
        CastleScene.Create();
        ConfirmActionDialog dialog = Dialog<ConfirmActionDialog>();
        dialog.Show(ConfirmActionDialog.RedirectMode.ExitGame, null);
        // Replaces the body that Show has just set, so it comes second. Without names the list is
        // empty and the ordinary question stays.
        dialog.ShowGuests(friends.Select(static name => new InvitedFriend(name, name, null, 1, default, HasCome: true, IsHere: true)));
    }

    static void AskToUseUp(int count)
    {
        SampleHeroes.Enter();
        // Take may yield fewer items than asked for, and ShowLoss picks the singular or plural
        // text by the number it really gets.
        Dialog<ConfirmActionDialog>().ShowLoss([.. PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: true).Take(count)],
            static () => { });
    }
}
