using System.Collections;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>One card after the other, and what lies side by side in the end.</summary>
public sealed partial class LootboxOpenDialog
{
    /// <summary>As many as fit beside each other and can still be told apart.</summary>
    const int CellsInRow = 7;

    /// <summary>What title, hint and edges leave of the window's height.</summary>
    const float AroundCells = 300;

    /// <summary>A hand that clicks at one spot moves the mouse no further.</summary>
    const float AtOneSpot = 24;

    [FromLayout] Widget m_Summary = null!;
    [FromLayout] ScrollView m_SummaryScroll = null!;
    [FromLayout] Box m_SummaryRows = null!;
    [FromLayout] LayoutTemplate m_CellTemplate = null!;

    /// <summary>Where the mouse has been since the last card. None once it has left that spot.</summary>
    Vector2? m_Resting;

    FirstLook m_Look = new();

    bool IsSummaryShown => m_Summary.ActiveSelf;

    void TryShowNextContentItem()
    {
        if (m_CardShowing is not null)
        {
            bool isSeen = !m_Card.IsComing;
            CompleteCard();
            // A card whose face can be seen needs no press of its own, unless it has called a hero.
            if (!isSeen || UIManager.Instance?.IsDialogShown<NewHeroDialog>() == true) return;
        }
        if (m_Content is not { Count: > 0 }) ShowSummary();
        else
        {
            UpdateCounter(m_Content.Count - 1);
            Turn(m_Content.Dequeue());
            m_CardShowing = StartRoutine(ShowCard());
        }
    }

    void Turn(LootboxContentItemInfo item)
    {
        m_Card.Set(item);
        m_CardAction = () => Present(item, (Widget)m_Card.Object);
    }

    IEnumerator ShowCard()
    {
        m_Card.Object.SetActive(true);
        m_Lootbox.PlayCardAnimation();
        m_Card.PlayAnimation();
        yield return Wait.Until(() => m_Lootbox.IsFinishedCardAnim() && !m_Card.IsComing);
        EndCard();
    }

    void CompleteCard()
    {
        StopRoutine(m_CardShowing);
        m_Lootbox.SetCardAnimationCompleted();
        m_Card.SetAnimationCompleted();
        EndCard();
    }

    void EndCard()
    {
        m_CardShowing = null;
        Action? seen = m_CardAction;
        m_CardAction = null;
        seen?.Invoke();
    }

    /// <summary>Gold and crystals fly to their counter, and a new hero enters.</summary>
    void Present(LootboxContentItemInfo item, Widget? from)
    {
        if (item.m_Type == LootboxContentItemInfo.Type.Gold) UIManager.Instance?.AddGoldAnimated(item.Value, from);
        else if (item.m_Type == LootboxContentItemInfo.Type.Crystals) UIManager.Instance?.AddGemsAnimated(item.Value, from);
        else if (MaterialsDataStorage.Instance.GetById(item.m_Id) is { MaterialType: MaterialType.Unit, UnitId: { } unit }
            && m_NewHeroes.Find(hero => hero.GameDataId == unit) is { } hero)
        {
            m_NewHeroes.Remove(hero);
            if (hero.GetData() is { } data) UIManager.Instance?.GetDialog<NewHeroDialog>()?.Show(data);
        }
    }

    /// <summary>Everything at once, as soon as it is known.</summary>
    void SkipCardAnimations()
    {
        if (m_Content is null)
        {
            if (m_Lootbox.IsFinishedUnboxingAnim()) LeaveIfNothingComes();
            return;
        }
        StopRoutine(m_Opening);
        m_Opening = null;
        // It may have waited for the answer that has just come.
        HideLoadingIndicator();
        if (!m_Lootbox.IsFinishedUnboxingAnim()) m_Lootbox.SetUnboxingAnimationFinished();
        if (m_CardShowing is not null) CompleteCard();
        while (m_Content.TryDequeue(out LootboxContentItemInfo? item)) Present(item, null);
        ShowSummary();
    }

    void ShowSummary()
    {
        UpdateCounter(0);
        m_Card.Object.SetActive(false);
        m_ButtonSkip.SetActive(false);
        m_Lootbox.Object.SetActive(false);
        m_TapHint.SetActive(true);
        m_Summary.SetActive(true);
        m_SummaryScroll.ScrollPosition = 0;
        m_Resting = Mouse;
        m_Look.Begin();
    }

    static Vector2 Mouse => Interface.ToUnits(InputState.PointerPosition);

    protected override void Update()
    {
        if (m_Resting is { } spot && Vector2.Distance(spot, Mouse) >= AtOneSpot) m_Resting = null;
    }

    /// <summary>Whoever goes on clicking at the spot where he has clicked through the cards means the chest, not the thing that has come to lie there.</summary>
    /// <returns>false when the thing was meant</returns>
    internal bool TryTakeClick()
    {
        if (m_Resting is null || KeyFocus.IsUsed) return false;
        OnClick();
        return true;
    }

    /// <summary>Shows all cards together, the rare ones first.</summary>
    void BuildSummary(List<LootboxContentItemInfo> cards)
    {
        Box? row = null;
        int cells = 0;
        foreach (LootboxContentItemInfo item in cards.Where(static item => item.m_IsRare).Reverse().Concat(cards.Where(static item => !item.m_IsRare)))
        {
            if (cells++ % CellsInRow == 0) row = new Box("row", m_SummaryRows) { Flow = Flow.Row, Gap = m_SummaryRows.Gap, Spread = Spread.Centre };
            m_CellTemplate.Create<LootboxItemCellView>(row!).UpdateView(item);
        }
        PlaceSummary();
    }

    /// <summary>A few lie in the middle, many begin at the top.</summary>
    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void PlaceSummary() =>
        m_SummaryScroll.Pad = new Padding(MathF.Max(0, (Interface.Size.Y - AroundCells - m_SummaryRows.Measure().Y) / 2), 0, 0, 0);

    void HideSummary()
    {
        m_Summary.SetActive(false);
        foreach (SceneObject row in m_SummaryRows.Children.ToArray()) row.Destroy();
    }
}
