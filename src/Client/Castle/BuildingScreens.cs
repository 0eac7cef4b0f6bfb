namespace Tyrmoria.Client;

/// <summary>What opens behind each building of the castle. One whose screen doesn't exist yet promises nothing to anybody.</summary>
public static class BuildingScreens
{
    /// <summary>None for buildings that are only there to be looked at.</summary>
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
