namespace Tyrmoria.Client;

/// <summary>The screen behind each building of the castle. A building whose screen doesn't exist yet isn't offered to the player.</summary>
public static class BuildingScreens
{
    /// <summary>Null for buildings that are only decoration.</summary>
    public static string? Of(BaseBuildingType building) => building switch
    {
        BaseBuildingType.castle => "GuildView",
        BaseBuildingType.academy => "AcademyFuse",
        BaseBuildingType.mage_tower => "MageTower",
        BaseBuildingType.market => "Market",
        BaseBuildingType.dungeons => "EndlessDungeonsList",
        BaseBuildingType.mine => "Mine",
        BaseBuildingType.ratings => "Rating",
        BaseBuildingType.portal => "Events",
        BaseBuildingType.expedition => "Expedition",
        _ => null,
    };

    public static bool LeadsSomewhere(BaseBuildingType building) => Of(building) is { } screen && Navigator.Current.CanOpen(screen);
}
