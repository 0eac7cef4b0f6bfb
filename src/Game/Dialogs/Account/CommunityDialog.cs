namespace Tyrmoria.Game;

/// <summary>Links to the pages of the community. If the build has only one, it is opened without asking.</summary>
public sealed class CommunityDialog : BaseDialog
{
    [FromLayout] Button[] m_Pages = null!;

    static IReadOnlyList<CommunityPage> Pages => GameConfig.Instance.m_Community;

    public static bool IsUseful => Pages.Count > 0;

    public static void Open()
    {
        if (Pages is [var only]) PlatformPlugins.OpenUrl(only.Address);
        else UIManager.Instance?.ShowDialog(typeof(CommunityDialog));
    }

    protected override void InitDialog()
    {
        base.InitDialog();
        for (int i = 0; i < m_Pages.Length; i++)
        {
            int page = i;
            m_Pages[i].Click.Add(() => PlatformPlugins.OpenUrl(Pages[page].Address));
        }
    }

    protected override void OnShow()
    {
        base.OnShow();
        for (int i = 0; i < m_Pages.Length; i++)
        {
            m_Pages[i].SetActive(i < Pages.Count);
            if (i < Pages.Count) m_Pages[i].Text = Pages[i].Name;
        }
    }
}

sealed class CommunityDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("all five", static () => Show(5));
        Add("two", static () => Show(2));
    }

    static void Show(int pages)
    {
        NamePages(pages);
        Dialog<CommunityDialog>().Show();
    }

    /// <summary>Sets the pages of the community, which only some builds have.</summary>
    public static void NamePages(int pages)
    {
        string[] names = ["Discord", "Reddit", "YouTube", "Facebook", "VK"];
        GameConfig.Instance = GameConfig.Instance with
        {
            m_Community = [.. names.Take(pages).Select(static name => new CommunityPage(name, "https://example.org"))]
        };
    }
}
