using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// One cell of a reward. Its details open while the mouse is over it, because a press anywhere continues. Gold and crystals fly to their counter.
/// </summary>
public sealed class RewardDialogItem : BehaviourOn<Widget>, IPointerEnterHandler, IPointerExitHandler
{
    const float Pause = 0.05f, GrowSeconds = 0.25f, ShrinkSeconds = 0.05f, Largest = 1.1f;

    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Label m_Name = null!;
    [FromLayout] EffectView m_NormalFx = null!;
    [FromLayout] EffectView m_RareFx = null!;

    LootboxContentItemInfo m_Item = null!;
    bool m_HasAppeared;

    public void SetInfo(LootboxContentItemInfo item)
    {
        m_Item = item;
        m_ItemCell.SetupLootboxContentItem(item);
        (m_Name.Text, m_ItemCell.ItemCell.NameTip) = (m_ItemCell.ItemCell.NameTip ?? "", null);
        if (item.m_IsRare) m_ItemCell.ItemCell.UpdateCellFx(ItemQuality.Legendary);
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        // A cell that appears under a resting mouse doesn't open its details.
        if (m_HasAppeared) m_ItemCell.ItemCell.Tell();
    }

    public void OnPointerExit(PointerEvent pointer) => UIManager.Instance?.ItemPopup?.Hide();

    /// <param name="at">seconds after the beginning of the turn</param>
    public void Animate(Sequence reveal, float at)
    {
        Home.Scale = Vector2.Zero;
        reveal.InsertCallback(at, Appear);
        reveal.Insert(at + Pause, Home.ScaleTo(Largest, GrowSeconds).WithEase(Ease.OutQuad));
        reveal.Insert(at + Pause + GrowSeconds, Home.ScaleTo(1, ShrinkSeconds).WithEase(Ease.InQuad).OnEnd(() => m_HasAppeared = true));
    }

    void Appear()
    {
        SoundController.Instance?.PlaySound("Sounds/UI/Lootbox/lootbox_take");
        (m_Item.m_IsRare ? m_RareFx : m_NormalFx).Play();
        if (m_Item.m_Type == LootboxContentItemInfo.Type.Gold) UIManager.Instance?.AddGoldAnimated(m_Item.Value, Home);
        else if (m_Item.m_Type == LootboxContentItemInfo.Type.Crystals) UIManager.Instance?.AddGemsAnimated(m_Item.Value, Home);
    }
}
