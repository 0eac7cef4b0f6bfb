namespace Tyrmoria.Game;

/// <summary>The colour in which a quality is written.</summary>
static class ItemTones
{
    /// <summary>The name of a colour in the theme; null for things without quality.</summary>
    public static string? Of(ItemQuality quality) => quality switch
    {
        ItemQuality.Common => "common",
        ItemQuality.Uncommon or ItemQuality.VeryUncommon => "uncommon",
        ItemQuality.Rare => "rare",
        ItemQuality.Epic or ItemQuality.BossT1 => "epic",
        ItemQuality.Legendary or ItemQuality.BossT2 => "legendary",
        _ => null,
    };
}
