using System.Globalization;

namespace Tyrmoria.Core;

public static partial class UIHelper
{
    /// <summary>1234567 is shown as 1 234 567.</summary>
    public static string FormatLongNumber(long value) => value.ToString("N0", Localization.Habits);
    public static string FormatLongNumber(double value, int digits) =>
        value.ToString($"N{digits.ToString(CultureInfo.InvariantCulture)}", Localization.Habits);

    /// <summary>The power of a hero, a squad or a guild. It is rounded here for all pages, so that each shows the same number.</summary>
    public static string FormatPower(double power) => FormatLongNumber((long)Math.Round(power));

    /// <summary>A format string, not the text itself, that shows about three digits of a value.</summary>
    public static string Format3str(float value, bool withSign)
    {
        string digits = value < 10 ? "0.##" : value < 100 ? "00.#" : "#,0";
        return withSign ? $"+{digits};-{digits};{digits}" : digits;
    }

    public static string GetAttributeLocaleKey(AttributeType attribute) => attribute switch
    {
        AttributeType.Hp => "attr_hp_short",
        AttributeType.Atk => "attr_dmg_short",
        AttributeType.Def => "attr_def_short",
        AttributeType.Acc => "attr_acc_short",
        AttributeType.Fort => "attr_fort_short",
        AttributeType.CritChance => "attr_crit_short",
        AttributeType.CritMult => "attr_xcrit_short",
        AttributeType.As => "attr_aps",
        _ => "",
    };

    public static string GetAttributeFormatString(AttributeType attribute) =>
        attribute is AttributeType.Acc or AttributeType.Fort or AttributeType.CritChance or AttributeType.CritMult ? "0.##%" : "#,0";

    public static string FormatAttributeRange(AttributeType attribute, float least, float most)
    {
        string format = GetAttributeFormatString(attribute);
        return FormatRange(least.ToString(format, Localization.Habits), most.ToString(format, Localization.Habits));
    }

    /// <summary>A range between two numbers, with blanks at which no line breaks.</summary>
    public static string FormatRange(string least, string most) => $"{least}\u00a0–\u00a0{most}";

    /// <summary>Rounds a value in the same way as that format, so that a difference matches the two numbers that the player reads.</summary>
    public static float RoundAttribute(AttributeType attribute, float value) =>
        MathF.Round(value, GetAttributeFormatString(attribute).EndsWith('%') ? 4 : 0, MidpointRounding.AwayFromZero);

    /// <summary>The name of the whole people, "Elves". <see cref="GetRaceLoc"/> is the word for one of them, "Elf".</summary>
    public static string GetPeopleLoc(UnitRace race) => GetRaceLoc(race).Length == 0 ? "" : Localization.Get(race.ToString());

    public static string GetRaceLoc(UnitRace race) => race switch
    {
        UnitRace.Human => Localization.Get("human_race"),
        UnitRace.Elf => Localization.Get("elf_race"),
        UnitRace.Dwarf => Localization.Get("dwarf_race"),
        UnitRace.Vortan => Localization.Get("vortan_race"),
        UnitRace.Order => Localization.Get("order_race"),
        _ => "",
    };

    /// <summary>The word for one hero of the role, "Archer". The text with the role's own name may be a plural.</summary>
    public static string GetRoleLoc(BattleRole role) => Localization.Get($"{role.ToString().ToLowerInvariant()}_role");

    /// <summary>How much free space is needed and how much there is.</summary>
    public static string GetNotEnoughMemoryNotificationText(float neededMb) =>
        Localization.Format("need_free_memory", Whole(neededMb), Whole(Helper.ConvertBytesToMb(PlatformPlugins.GetAvailableDiskSpaceBytes())));

    static string Whole(double value) => value.ToString("F0", CultureInfo.InvariantCulture);
}
