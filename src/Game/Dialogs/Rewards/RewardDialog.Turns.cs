using System.Collections;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>How the cells appear: the title falls into its place, then they pop up one after the other.</summary>
public sealed partial class RewardDialog
{
    const int CellsPerTurn = 10, FewCells = 6, FewInRow = 3, ManyInRow = 5;
    const float TitleDelay = 0.2f, TitleMove = 0.25f, TitleFade = 0.5f, CellInterval = 0.2f;

    /// <summary>Seconds to wait for the chest to open. After that the reward is shown anyway.</summary>
    const float LongestUnboxing = 4;

    /// <summary>The distance between two rows of cells, which have their names below them.</summary>
    const float RowGap = 12;

    /// <summary>
    /// The distance between two cells as a share of their width, and the one for windows that are at least <see cref="Wide"/> times as wide as high.
    /// </summary>
    const float Spacing = 1 / 3.625f, WideSpacing = 1 / 5.8f, Wide = 2;

    [FromLayout] Box m_RewardPanel = null!;
    [FromLayout] LayoutTemplate m_CellTemplate = null!;
    [FromLayout] Widget m_TapHint = null!;
    [FromLayout] Label m_Seen = null!;
    [FromLayout] EchoView m_Echo = null!;

    int m_StartRewardIndex;
    Tween? m_Reveal;
    bool m_IsUnboxing;

    bool IsOneRow => m_RewardsList.Count <= FewInRow;
    bool IsRevealing => m_IsUnboxing || m_Reveal is { IsOver: false };

    void Forget()
    {
        StopAllRoutines();
        m_Reveal?.Kill();
        m_Reveal = null;
        m_IsUnboxing = m_IsSummoning = false;
        m_EchoRank = null;
        m_StartRewardIndex = 0;
        m_RewardsList.Clear();
        m_NewHeroes.Clear();
        m_Subtitle.Text = "";
        UIManager.Instance?.ResourcesHud?.Settle();
        m_Lootbox.Object.SetActive(false);
        m_TapHint.SetActive(false);
        m_Echo.Object.SetActive(false);
        DestroyCells();
    }

    void DestroyCells()
    {
        foreach (SceneObject row in m_RewardPanel.Children.ToArray()) row.Destroy();
    }

    IEnumerator Unbox(LootboxData lootbox)
    {
        m_IsUnboxing = true;
        m_RewardGroup.SetActive(false);
        m_Lootbox.Object.SetActive(true);
        m_Lootbox.Show(lootbox);
        m_Lootbox.SetUnboxing();
        double latest = GameTime.RealtimeSinceStartup + LongestUnboxing;
        yield return Wait.Until(() => m_Lootbox.IsFinishedUnboxingAnim() || GameTime.RealtimeSinceStartup > latest);
        m_IsUnboxing = false;
        m_RewardGroup.SetActive(true);
        m_Lootbox.Object.SetActive(false);
        ShowReward();
    }

    /// <summary>Leaves gold and crystals out of the counters until their cells appear.</summary>
    void LeaveOutMoney()
    {
        foreach (LootboxContentItemInfo item in m_RewardsList)
            if (item.m_Type is LootboxContentItemInfo.Type.Gold or LootboxContentItemInfo.Type.Crystals)
                UIManager.Instance?.ResourcesHud?.Expect(item.m_Type == LootboxContentItemInfo.Type.Gold
                    ? HudResourceType.Gold : HudResourceType.Crystals, item.Value);
    }

    void ShowReward()
    {
        Sequence reveal = new();
        Fall(reveal, m_Title);
        Fall(reveal, m_Subtitle);
        m_Reveal = reveal.InRealTime().OwnedBy(Object).OnEnd(ShowRewardCells);
    }

    /// <summary>From above the window to a little below its place, and back up to it.</summary>
    static void Fall(Sequence reveal, Label text)
    {
        float height = text.Measure().Y;
        text.Offset = new Vector2(0, -Interface.Size.Y / 3);
        text.Alpha = 0;
        reveal.Insert(TitleDelay, Move(height).WithEase(Ease.OutQuad));
        reveal.Insert(TitleDelay + TitleMove, Move(0).WithEase(Ease.OutQuad));
        reveal.Insert(TitleDelay, text.FadeTo(1, TitleFade));

        Tween Move(float down) => Tweens.To(TitleMove, () => text.Offset, value => text.Offset = value, new Vector2(0, down));
    }

    void ShowRewardCells()
    {
        DestroyCells();
        m_TapHint.SetActive(false);
        // A single hero out of a soul stone is presented at once: a cell with his picture would give away who it is.
        if (m_IsSummoning && m_NewHeroes.Count == 1 && m_RewardsList.Count <= 1 && IntroduceHeroes(Hide)) return;
        Sequence reveal = new();
        int count = Math.Min(CellsPerTurn, m_RewardsList.Count - m_StartRewardIndex);
        int rows = (int)MathF.Ceiling(count / (float)(count < FewCells ? FewInRow : ManyInRow)), inRow = rows == 0 ? 0 : (count + rows - 1) / rows;
        float share = Interface.Size.X / Interface.Size.Y >= Wide ? WideSpacing : Spacing, gap = m_CellTemplate.Size.X * share;
        m_RewardPanel.Gap = RowGap;
        Box? row = null;
        for (int i = 0; i < count; i++)
        {
            if (i % inRow == 0) row = new Box("row", m_RewardPanel) { Flow = Flow.Row, Gap = gap, Spread = Spread.Centre };
            RewardDialogItem cell = m_CellTemplate.Create<RewardDialogItem>(row);
            cell.SetInfo(m_RewardsList[m_StartRewardIndex++]);
            cell.Animate(reveal, i * CellInterval);
        }
        m_Seen.Text = m_RewardsList.Count > CellsPerTurn ? $"{m_StartRewardIndex}/{m_RewardsList.Count}" : "";
        m_Reveal = reveal.InRealTime().OwnedBy(Object).OnEnd(() =>
        {
            m_TapHint.SetActive(true);
            if (IsOneRow && m_EchoRank is { } rank) m_Echo.Show(rank);
            m_Look.Begin();
        });
    }
}
