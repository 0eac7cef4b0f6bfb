using Tyrmoria.Balance;

namespace Tyrmoria.Client;

public sealed partial class EquipmentPlayerItem
{
    /// <summary>The player has what the next level takes: gold, and experience from dust and spare items.</summary>
    public bool CanEnhanceNow()
    {
        if (!CanEnhance()) return false;
        PlayerProfile player = PlayerProfile.Instance;
        long missing = GetTotalExpRequiredForLevelCalculated(Level) - CurrentExp;
        if (player.Gold < missing * Rules.EnhancePricePerExpPoint) return false;
        foreach (MaterialData dust in MaterialsDataStorage.Instance.m_Dusts)
        {
            missing -= (long)player.Inventory.GetMaterialsAmount(dust.Id) * Rules.GetEnhanceMaterialExpBonus(dust.Id);
            if (missing <= 0) return true;
        }
        foreach (EquipmentPlayerItem item in player.Inventory.GetEquipmentItems(sort: false, includeEquipped: false))
        {
            missing -= item.GetEnhanceExpValue();
            if (missing <= 0) return true;
        }
        return false;
    }
}
