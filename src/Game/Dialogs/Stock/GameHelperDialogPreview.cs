/*
 * Opens the help of two mechanics after loading the balance data, and reaches the second page by
 * pressing "next" once from the first.
 */
namespace Tyrmoria.Game;

sealed class GameHelperDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("first page", () => Open(GameHelperMechanic.Dungeons));
        Add("second page", () => Open(GameHelperMechanic.MageTower).OnClickNext());
    }

    static GameHelperDialog Open(GameHelperMechanic mechanic)
    {
        BattleStart.LoadBalance();
        GameHelperDialog dialog = Dialog<GameHelperDialog>();
        dialog.Show(mechanic);
        return dialog;
    }
}
