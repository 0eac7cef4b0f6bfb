using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer;

static class ItemGrowth
{
    /// <summary>Each attribute grows with the item's level, from what it was drawn with.</summary>
    public static void GrowTo(this ItemState item, int level)
    {
        int most = GameData.Instance.Global.MaxEnhanceLevel, before = item.Level;
        item.Level = Math.Min(level, most);
        for (int i = 0; i < item.Attributes.Count; i++)
        {
            ItemAttribute attribute = item.Attributes[i];
            if (EquipmentAttributesDataStorage.Instance.GetById(attribute.TemplateId) is not { } template) continue;
            float grown = FormulaHelper.CalculateAttributeGrowth(template, item.Level, item.Level == most) / FormulaHelper.CalculateAttributeGrowth(template, attribute.Enhanced, before == most);
            item.Attributes[i] = attribute with { Value = attribute.Value * grown, Enhanced = item.Level };
        }
    }
}
