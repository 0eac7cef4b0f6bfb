using Tyrmoria.Balance;

namespace Tyrmoria.Client;

public sealed partial class EquipmentPlayerItem
{
    /// <summary>
    /// The player has what the next level takes: gold, and experience from dust and spare items. Items that a hero should wear and dust that the pot needs
    /// aren't spare: otherwise a mark would lead to the smithy, which would offer nothing.
    /// </summary>
    public bool CanEnhanceNow()
    {
        if (!CanEnhance()) return false;
        PlayerProfile player = PlayerProfile.Instance;
        long missing = GetTotalExpRequiredForLevelCalculated(Level) - CurrentExp;
        if (player.Gold < missing * Rules.EnhancePricePerExpPoint) return false;
        foreach (MaterialData dust in MaterialsDataStorage.Instance.m_Dusts)
        {
            int spare = player.Inventory.GetMaterialsAmount(dust.Id) - Smithy.KeptForPot(dust.Id);
            missing -= (long)Math.Max(0, spare) * Rules.GetEnhanceMaterialExpBonus(dust.Id);
            if (missing <= 0) return true;
        }
        List<EquipmentPlayerItem> items = player.Inventory.GetEquipmentItems(sort: false, includeEquipped: false);
        // It takes longer to find out who wants an item, and mostly even all items together are too few.
        if (items.Sum(static item => (long)item.GetEnhanceExpValue()) < missing) return false;
        foreach (EquipmentPlayerItem item in items)
        {
            if (!HeroOutfit.IsWanted(item)) missing -= item.GetEnhanceExpValue();
            if (missing <= 0) return true;
        }
        return false;
    }
}
