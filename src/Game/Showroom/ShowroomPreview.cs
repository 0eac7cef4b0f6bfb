namespace Tyrmoria.Game;

/// <summary>The page on which every widget can be seen; also what the program opens with.</summary>
sealed class ShowroomPreview : Preview
{
    static readonly string[] s_Tabs = ["controls", "things", "alive", "outside", "list", "texts"];

    protected override void Describe()
    {
        for (int i = 0; i < s_Tabs.Length; i++)
        {
            int tab = i;
            Add(s_Tabs[i], () => Open().OnClickTab(tab), 3.84f);
        }
        Add("choices", () => Open(), 0.6f, press: "DropDown");
        Add("great moment", () => { Open(); Dialog<ShowroomResultDialog>().Show(); }, 1);
        Add("notice", () => { Open(); UIManager.Instance!.ShowNotifyPopup("Not enough gold. Missions bring more."); });
    }

    public static ShowroomDialog Open()
    {
        ShowroomWorld.Create();
        ShowroomDialog dialog = Dialog<ShowroomDialog>();
        dialog.Show();
        return dialog;
    }
}
