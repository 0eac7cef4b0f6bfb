namespace Tyrmoria.Game;

/// <summary>The address of the picture of each kind of battlefield.</summary>
static class Grounds
{
    public static bool IsUnderTheSky(BattleBackgroundType type) => type is not (BattleBackgroundType.Cave or BattleBackgroundType.Mine);

    public static string AddressOf(BattleBackgroundType type) => "Art/ground/ground_" + type switch
    {
        BattleBackgroundType.Field => "field",
        BattleBackgroundType.ForestDem => "forest_dem",
        BattleBackgroundType.City => "city",
        BattleBackgroundType.Arena => "arena",
        BattleBackgroundType.Cave => "cave",
        BattleBackgroundType.Beach => "beach",
        BattleBackgroundType.Demon => "demon",
        BattleBackgroundType.Swamp => "swamp",
        BattleBackgroundType.Ruins => "ruins",
        BattleBackgroundType.Jungle => "jungle",
        BattleBackgroundType.Mine => "mine",
        BattleBackgroundType.Undead => "undead",
        _ => "forest",
    };
}
