/*
 * Fills an item cell with a reward of either event and marks it as picked if the player has it.
 */
namespace Tyrmoria.Game;

/// <summary>Something that can be won in an event, with a word about it.</summary>
public sealed class EventRewardPanel : Behaviour
{
    [FromLayout] Label m_PanelTitle = null!;
    [FromLayout] BaseItemCell m_ItemCell = null!;

    /// <param name="taken">the player has it already</param>
    public void SetupRewardImage(AlchemyEventReward reward, string title, bool taken)
    {
        m_PanelTitle.Text = title;
        m_ItemCell.SetupItemContent(reward.RewardEquipmentId, reward.RewardMaterialId, reward.RewardMaterialAmount, withShadow: taken);
        m_ItemCell.IsPicked = taken;
    }

    public void SetupRewardImage(FieldOfDreamsRewardInfo reward, bool taken)
    {
        Show(reward, m_ItemCell);
        m_ItemCell.IsPicked = taken;
    }

    /// <summary>
    /// The first kind that is present wins: material, then equipment, then currency. Gold goes
    /// before crystals, so 0 gold and 45 crystals give (false, 45), and a reward with nothing in it
    /// shows as 0 crystals.
    /// </summary>
    internal static void Show(FieldOfDreamsRewardInfo reward, BaseItemCell cell)
    {
        if (reward.m_Material is { } material) cell.SetupItemContent(null, material.Id, reward.m_MaterialAmount);
        else if (reward.m_Equipment is { } equipment) cell.SetupItemContent(equipment.Id, null, 0);
        else cell.SetupCurrencyContent(reward.m_GoldAmount > 0, reward.m_GoldAmount > 0 ? reward.m_GoldAmount : reward.m_CrystalsAmount);
    }
}
