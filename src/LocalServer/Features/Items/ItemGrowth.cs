using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer;

static class ItemGrowth
{
    /// <summary>
    /// Each attribute grows with the item's level, from what it was drawn with; the main one by a whole point for each level at least,
    /// because nobody sees less.
    /// </summary>
    public static void GrowTo(this ItemState item, int level)
    {
        int most = GameData.Instance.Global.MaxEnhanceLevel, before = item.Level;
        item.Level = Math.Min(level, most);
        for (int i = 0; i < item.Attributes.Count; i++)
        {
            ItemAttribute attribute = item.Attributes[i];
            if (EquipmentAttributesDataStorage.Instance.GetById(attribute.TemplateId) is not { } template) continue;
            float grown = FormulaHelper.CalculateAttributeGrowth(template, item.Level, item.Level == most) / FormulaHelper.CalculateAttributeGrowth(template, attribute.Enhanced, before == most);
            float value = attribute.Value * grown;
            if (i == 0 && attribute.Kind is "atk" or "def" or "hp") value = MathF.Max(value, MathF.Round(attribute.Value) + item.Level - attribute.Enhanced);
            item.Attributes[i] = attribute with { Value = value, Enhanced = item.Level };
        }
    }
}
