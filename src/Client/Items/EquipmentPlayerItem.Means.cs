using Tyrmoria.Balance;

namespace Tyrmoria.Client;

public sealed partial class EquipmentPlayerItem
{
    /// <summary>
    /// The player has what the next level takes: gold, and experience from dust and spare items. What somebody should put on and what the pot needs isn't
    /// spare: a mark for it would lead to a smith who finds nothing.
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
        // Who wants an item takes longer to find out, and mostly all of them are too few.
        if (items.Sum(static item => (long)item.GetEnhanceExpValue()) < missing) return false;
        foreach (EquipmentPlayerItem item in items)
        {
            if (!HeroOutfit.IsWanted(item)) missing -= item.GetEnhanceExpValue();
            if (missing <= 0) return true;
        }
        return false;
    }
}
