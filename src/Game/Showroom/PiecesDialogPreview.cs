namespace Tyrmoria.Game;

sealed class PiecesDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("things", () => Open(0));
        Add("controls", () => Open(1));
        Add("columns", () => Open(2));
        Add("chest", () => Open(3));
        Add("an item tells", () => Open(0), press: "Items");
        Add("a material tells", () => Open(0), press: "Materials");
    }

    static void Open(int tab)
    {
        SamplePlayer.Enter();
        PiecesDialog dialog = Dialog<PiecesDialog>();
        dialog.Show();
        dialog.ShowTab(tab);
    }
}
