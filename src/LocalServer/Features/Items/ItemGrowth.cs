/*
 * Raises an item to a level, capped at the balance's maximum, and recalculates its attributes in
 * place from their current values.
 */
namespace Tyrmoria.LocalServer;

static class ItemGrowth
{
    /// <summary>Each attribute grows with the item's level.</summary>
    public static void GrowTo(this ItemState item, int level)
    {
        // The old level must be read before the next line overwrites it: the formula is told
        // whether the item was already at the maximum.
        int most = GameData.Instance.Global.MaxEnhanceLevel, before = item.Level;
        item.Level = Math.Min(level, most);
        for (int i = 0; i < item.Attributes.Count; i++)
        {
            ItemAttribute attribute = item.Attributes[i];
            // An attribute with an unknown template or kind keeps its old Value and Enhanced.
            if (EquipmentAttributesDataStorage.Instance.GetById(attribute.TemplateId) is not { } template) continue;
            if (AttributeNames.Parse(attribute.Kind) is not { } type) continue;
            float value = FormulaHelper.CalculateGrownAttribute(template, type, i == 0, attribute.Value,
                (attribute.Enhanced, before == most), (item.Level, item.Level == most));
            item.Attributes[i] = attribute with { Value = value, Enhanced = item.Level };
        }
    }
}
