/*
 * Shows the help of one mechanic page by page, with pages numbered from 1. Show picks the mechanic
 * and opens page 1, and the two click handlers work out the next number and pass it to ShowPage.
 * The number of pages is looked up for the current mechanic, so that has to be set before a page
 * is shown.
 */
namespace Tyrmoria.Game;

/// <summary>The help of one part of the game: a picture and a text for each page.</summary>
public sealed class GameHelperDialog : BaseDialog
{
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Label m_GameHelperText = null!;
    [FromLayout] Icon m_GameHelperImage = null!;
    [FromLayout] ScrollView m_Scroll = null!;
    [FromLayout] PageDots m_PageDots = null!;
    [FromLayout] Widget m_Pages = null!;

    GameHelperMechanic m_CurrentMechanic;
    int m_CurrentPage;

    int Pages => GameHelpersDataStorage.Instance.GetPagesAmount(m_CurrentMechanic);

    /// <summary>The dialog doesn't open for a mechanic without help.</summary>
    public void Show(GameHelperMechanic mechanic)
    {
        if (!GameHelpersDataStorage.Instance.HasGameHelperForMechanic(mechanic)) return;
        m_CurrentMechanic = mechanic;
        m_TitleText.Text = GameHelpersDataStorage.GetHelperTitle(mechanic);
        Show();
        ShowPage(1);
    }

    /// <summary>
    /// Wraps around at both ends: of 3 pages, page 3 leads to 3 % 3 + 1 = 1, and page 1 leads back
    /// to 3.
    /// </summary>
    public void OnClickNext() => ShowPage(m_CurrentPage % Pages + 1);
    public void OnClickPrev() => ShowPage(m_CurrentPage > 1 ? m_CurrentPage - 1 : Pages);

    void ShowPage(int number)
    {
        // Stored before the lookup, so the player can still leaf past a page that is missing.
        m_CurrentPage = number;
        if (GameHelpersDataStorage.Instance.GetHelperData(m_CurrentMechanic, number) is not { } page)
        {
            Log.Error($"GameHelper = {m_CurrentMechanic}. Page {number} is missing!");
            return;
        }
        m_GameHelperText.Text = page.GetHelperText();
        m_GameHelperImage.Drawing = ResourcesHelper.GetSprite(page.GetHelperImagePath());
        m_Scroll.ScrollPosition = 0;
        (m_PageDots.Pages, m_PageDots.Page) = (Pages, number - 1);
        m_Pages.SetActive(Pages > 1);
    }
}
