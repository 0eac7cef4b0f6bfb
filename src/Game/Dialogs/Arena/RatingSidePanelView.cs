namespace Tyrmoria.Game;

/// <summary>All great bosses, to choose the one whose guilds are listed.</summary>
sealed class RatingSidePanelView : Behaviour
{
    [FromLayout] RecyclingList m_Scroller = null!;

    /// <param name="chosen">none: no one stands back yet</param>
    public void ShowView(string? chosen) =>
        m_Scroller.Show<BossScrollItem, WorldBossMissionData>(WorldBossMissionsDataStorage.Instance.Records, (row, boss) => row.SetInfo(boss, chosen is null || boss.Id == chosen));
}

sealed class BossScrollItem : ListCell
{
    const float Unchosen = 0.55f;

    [FromLayout] Portrait m_BossIcon = null!;
    [FromLayout] Label m_BossName = null!;

    WorldBossMissionData m_Data = null!;

    public void SetInfo(WorldBossMissionData boss, bool isSelected)
    {
        m_Data = boss;
        (m_BossIcon.Figure, m_BossIcon.Rarity) = (BossLook.FigureOf(boss), ResourcesHelper.GetUnitFrame(Rarity.Legendary));
        m_BossName.Text = Localization.Get(boss.Name ?? "");
        ((Widget)Object).Alpha = isSelected ? 1 : Unchosen;
    }

    void OnClickItem() => Object.GetInParents<RatingDialog>()?.OnBossChoose(m_Data.Id);
}
