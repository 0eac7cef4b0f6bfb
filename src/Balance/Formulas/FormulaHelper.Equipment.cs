namespace Tyrmoria.Balance;

/// <summary>Formulas for enhancing items and for rerolling their attributes.</summary>
public static partial class FormulaHelper
{
    /// <summary>Experience needed for the step from a level to the next one.</summary>
    public static int CalculateEnhanceExp(EquipmentData item, int level, GlobalData global) =>
        (int)Math.Ceiling(ExactEnhanceExp(item, level, global));

    /// <summary>Experience that is still needed to reach the highest level.</summary>
    public static int CalculateEnhanceExpToMaxLevel(EquipmentData item, int level, int currentExp, GlobalData global)
    {
        if (level >= global.MaxEnhanceLevel) return 0;
        int sum = -currentExp;
        for (int at = level; at < global.MaxEnhanceLevel; at++) sum += CalculateEnhanceExp(item, at, global);
        return sum;
    }

    /// <summary>Experience that an item gives when it is fed to another.</summary>
    public static int CalculateEnhanceFeedExp(EquipmentData item, int level, int currentExp, GlobalData global)
    {
        double gathered = currentExp;
        for (int at = 0; at < level; at++) gathered += ExactEnhanceExp(item, at, global);
        return (int)Math.Ceiling(gathered * global.FeedEquipmentXpMultiplier + item.EnhanceFeedBaseXpAmount);
    }

    /// <summary>An item's level and experience after it has gained some. Experience beyond the highest level is lost.</summary>
    public static (int Level, int Exp) CalculateEnhanceResult(EquipmentData item, int level, int currentExp, long gained, GlobalData global)
    {
        long exp = currentExp + gained;
        while (level < global.MaxEnhanceLevel)
        {
            int needed = CalculateEnhanceExp(item, level, global);
            if (exp < needed) return (level, (int)exp);
            exp -= needed;
            level++;
        }
        return (level, 0);
    }

    /// <summary>The price in gold for an amount of experience.</summary>
    public static int CalculateEnhancePrice(long exp, GlobalData global) => (int)Math.Min(exp * global.EnhancePricePerExpPoint, int.MaxValue);

    /// <summary>
    /// The types that an attribute can have after a reroll. The main attribute keeps
    /// its type. Another one can get any type that no other secondary attribute has.
    /// </summary>
    /// <param name="types">the types of all attributes of the item, the main one first</param>
    public static AttributeType[] CalculateRerollTypes(IReadOnlyList<AttributeType> types, int index) =>
        index == 0 ? [types[0]] : [.. s_RerollTypes.Where(type => !types.Where((_, at) => at != 0 && at != index).Contains(type))];

    static readonly AttributeType[] s_RerollTypes =
    [
        AttributeType.Hp, AttributeType.Def, AttributeType.Atk, AttributeType.Fort, AttributeType.Acc, AttributeType.CritChance, AttributeType.CritMult,
    ];

    /// <summary>The factor by which an attribute has grown since it was rolled. At the item's highest level one of the steps is larger.</summary>
    public static float CalculateAttributeGrowth(EquipmentAttributeData template, int upgradeLevel, bool isMaxLevel) => isMaxLevel
        ? template.TailProgression * MathF.Pow(template.Progression, upgradeLevel - 1)
        : MathF.Pow(template.Progression, upgradeLevel);

    /// <summary>
    /// An attribute's value after its item has grown from one level to another. The main
    /// attribute gains at least a whole point per level, because screens don't show less.
    /// </summary>
    public static float CalculateGrownAttribute(EquipmentAttributeData template, AttributeType type,
        bool isMain, float value, (int Level, bool IsMax) from, (int Level, bool IsMax) to)
    {
        float grown = value * (CalculateAttributeGrowth(template, to.Level, to.IsMax) / CalculateAttributeGrowth(template, from.Level, from.IsMax));
        return isMain && type is (AttributeType.Atk or AttributeType.Def or AttributeType.Hp)
            ? MathF.Max(grown, MathF.Round(value) + to.Level - from.Level) : grown;
    }

    /// <summary>The range of an attribute's new value in a reroll.</summary>
    public static (float Least, float Most) CalculateRerollRange(
        EquipmentAttributeData template, AttributeType type, EquipmentRerollData option, int upgradeLevel, bool isMaxLevel)
    {
        float least = template.MinimumAttributes.GetValueOrDefault(type);
        float range = template.MaximumAttributes.GetValueOrDefault(type) - least;
        float growth = CalculateAttributeGrowth(template, upgradeLevel, isMaxLevel);
        return ((least + range * option.m_RerollPercentageMin) * growth, (least + range * option.m_RerollPercentageMax) * growth);
    }

    static double ExactEnhanceExp(EquipmentData item, int level, GlobalData global) =>
        global.GetBaseEnhanceExpAmount(item.Quality) * Math.Pow(item.EnhanceXpMultiplier, level);
}
