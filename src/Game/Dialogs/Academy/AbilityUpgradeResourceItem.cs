/*
 * Keeps the resource picked for a lesson and shows it in one of two widgets: the item cell for a
 * scroll, or the portrait for a hero and also for no resource at all.
 */
namespace Tyrmoria.Game;

/// <summary>What a hero is to learn from: a stack of scrolls, or another hero of his kind.</summary>
public sealed class AbilityUpgradeResourceItem : Behaviour
{
    [FromLayout] BaseUnitPortrait m_UnitPortrait = null!;
    [FromLayout] BaseItemCell m_MaterialItem = null!;

    IAbilityUpgradeResource? m_AbilityUpgradeResource;

    public void SetupResourceItem(IAbilityUpgradeResource? resource)
    {
        m_AbilityUpgradeResource = resource;
        UpdateItemState();
    }

    /// <summary>
    /// Reads the stored resource again, so a call without a new setup shows the Amount that the
    /// stack has now.
    /// </summary>
    public void UpdateItemState()
    {
        MaterialPlayerItem? scroll = m_AbilityUpgradeResource as MaterialPlayerItem;
        m_MaterialItem.Object.SetActive(scroll is not null);
        m_UnitPortrait.Object.SetActive(scroll is null);
        if (scroll is not null) m_MaterialItem.SetupItemContent(null, scroll.m_Data.Id, scroll.Amount);
        else if (m_AbilityUpgradeResource is UnitInfo hero) m_UnitPortrait.Setup(hero);
        else m_UnitPortrait.SetupRandomHero();
    }
}
