/*
 * Gathers what is needed to show an ability: icon, frame, name, description and the text for its
 * level. The plain attack has no AbilityInfo, so it takes a way of its own to the same record,
 * with its numbers from the hero's unit data. A look at the next level is an ordinary look built
 * for the level plus one, with the difference switched on.
 */
namespace Tyrmoria.Game;

/// <summary>Icon and texts of an ability, or of the plain attack, at some level.</summary>
readonly record struct AbilityLook(string? Icon, ItemQuality Frame, string Name, string Description, string AtLevel)
{
    /// <param name="showDiff">adds how much the last level has changed</param>
    public static AbilityLook Of(AbilityInfo ability, UnitInfo? hero, bool showDiff) => new(
        ResourcesHelper.GetSprite(ability.m_Data.Icon), FrameOf(ability.m_Data.AbilityType), Localization.Get(ability.m_Data.Name ?? ""),
        AbilityTextParser.ParseDescription(ability, hero, showDiff), AbilityTextParser.ParseLevelDescription(ability, hero, showDiff));

    public static AbilityLook OfAutoAttack(UnitInfo hero, bool showDiff, int? atLevel = null)
    {
        int level = atLevel ?? hero.AttackLevel;
        string? icon = null;
        string value = "";
        // Without unit data the icon stays null and the value empty, but the texts are still
        // built.
        if (hero.GetData() is { } data)
        {
            icon = ResourcesHelper.GetUnitAutoAttackIcon(data);
            float share = data.GetBaseAttackMultiplier(level);
            value = UIHelper.SetTextColor(Percent(share), showDiff ? TextColors.Green : TextColors.Yellow, true);
            // The gain is measured against the level below the one shown: shares of 1.2 and 1.1
            // give 120% and (+10%).
            if (showDiff) value += " " + UIHelper.SetTextColor($"(+{Percent(share - data.GetBaseAttackMultiplier(level - 1))})", TextColors.Green, true);
        }
        return new(icon, ItemQuality.Common, Localization.Get("auto_attack"),
            Localization.Get("auto_attack_desc"), Localization.Format("auto_attack_lvl_desc", value));
    }

    /// <summary>The ability one level higher, and what that changes.</summary>
    /// <param name="ability">null for the plain attack</param>
    public static AbilityLook AtNextLevel(AbilityInfo? ability, UnitInfo hero) => ability is null
        ? OfAutoAttack(hero, showDiff: true, hero.AttackLevel + 1) : Of(new(ability.m_Data, ability.m_Level + 1), hero, showDiff: true);

    /// <summary>
    /// The format multiplies by 100 and drops the decimals: 0.256 becomes 26%.
    /// </summary>
    static string Percent(float share) => share.ToString("0.%", Localization.Habits);

    public static ItemQuality FrameOf(AbilityType type) => type switch
    {
        AbilityType.Cast0 => ItemQuality.Rare,
        AbilityType.Cast1 => ItemQuality.Epic,
        AbilityType.Ultimate => ItemQuality.Legendary,
        _ => ItemQuality.Common,
    };
}
