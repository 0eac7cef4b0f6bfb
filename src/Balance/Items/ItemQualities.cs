namespace Tyrmoria.Balance;

/// <summary>
/// Balance and server number the qualities in two ways: equipment from 0, materials from 1. The special qualities follow
/// after the common five in both.
/// </summary>
public static class ItemQualities
{
    static readonly ItemQuality[] s_Numbered =
    [
        ItemQuality.Common, ItemQuality.Uncommon, ItemQuality.Rare, ItemQuality.Epic, ItemQuality.Legendary,
        ItemQuality.VeryUncommon, ItemQuality.BossT1, ItemQuality.BossT2
    ];

    extension(Helper)
    {
        /// <summary>The quality of equipment.</summary>
        public static ItemQuality ParseItemQualityWithoutNone(int number) =>
            (uint)number < (uint)s_Numbered.Length ? s_Numbered[number] : ItemQuality.None;

        /// <summary>The quality of a material; the second boss quality has no number there.</summary>
        public static ItemQuality ParseItemQualityAll(int number) => number is >= 1 and <= 7 ? s_Numbered[number - 1] : ItemQuality.None;
    }

    /// <summary>The number of a quality of equipment; -1 for none.</summary>
    public static int EquipmentNumber(ItemQuality quality) => Array.IndexOf(s_Numbered, quality);

    /// <summary>The number of a quality of a material; 0 for none.</summary>
    public static int MaterialNumber(ItemQuality quality) => EquipmentNumber(quality) + 1;
}
